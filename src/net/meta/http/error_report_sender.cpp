#include "net/meta/http/error_report_sender.h"

#include "engine/assets/json.h"
#include "engine/base/date_time.h"
#include "engine/base/format.h"
#include "engine/base/guid.h"
#include "engine/base/text.h"

#include <cstdio>

namespace App::SentryIntegration
{

using namespace Lib::Engine;

static HttpRequest RequestTo(const std::string& endpoint)
{
    HttpRequest request{HttpMethod::Post, endpoint, {{"Content-Type", "application/json"}}};

    // "scheme:", "", "KEY@host", "PROJECT"
    auto parts = Split(endpoint, '/');
    if (parts.size() != 4 || !parts[2].contains('@') || parts[3].empty())
        return request;

    auto keyAndHost = Split(parts[2], '@');
    request.Url = Format("{0}//{1}/api/{2}/store/", parts[0], keyAndHost.back(), parts[3]);
    request.Headers.push_back({"X-Sentry-Auth", Format("Sentry sentry_version=7, sentry_key={0}", keyAndHost.front())});
    return request;
}

static std::string BodyOf(const ErrorReport& report)
{
    return WriteJson(
        JsonValue::Object{
            {"event_id", Guid::New().ToDigitText()},
            {"timestamp", DateTime::UtcNow().ToText("yyyy-MM-ddTHH:mm:ssK")},
            {"message", ToValidUtf8(report.Message)},
            {"user", JsonValue::Object{{"email", report.UserEmail}}},
        },
        JsonLayout::Compact);
}

void ErrorReportSender::Install()
{
    ErrorReportClient::Sender = [sender = std::make_shared<ErrorReportSender>()](const ErrorReport& report) {
        sender->Send(report);
    };
}

void ErrorReportSender::Send(const ErrorReport& report)
{
    if (_waiting.size() == MostWaiting)
        return;
    _waiting.push_back(RequestTo(report.Endpoint));
    _waiting.back().Body = BodyOf(report);
    SendNext();
}

void ErrorReportSender::SendNext()
{
    if (_inFlight.IsRunning() || _waiting.empty())
        return;
    _inFlight = SendHttp(std::move(_waiting.front()), {this, &ErrorReportSender::OnCompleted});
    _waiting.pop_front();
}

void ErrorReportSender::OnCompleted(const HttpResult& result)
{
    if (result.State != HttpRequestState::Finished)
        std::fprintf(stderr, "An error report was lost: %s\n", HttpRequestStateName(result.State).data());
    else if (result.Response.Status >= 300)
        std::fprintf(stderr, "An error report was refused with status %d\n", result.Response.Status);
    SendNext();
}

}
