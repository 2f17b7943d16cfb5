#include "net/meta/http/http_request_dispatcher.h"

#include "config/app_settings/build_tag.h"
#include "core/logging/debug_logger.h"
#include "engine/base/guid.h"
#include "engine/base/process.h"
#include "engine/loop/clock.h"
#include "engine/loop/guard.h"
#include "net/meta/http/response_reading.h"
#include "net/meta/http/response_report.h"
#include "net/meta/protocol/json_body_serializer.h"

#include <algorithm>

namespace Lib::Net::Http
{

using namespace Engine;
using Logging::DebugLogger;

static constexpr std::string_view Tag = "Lib.Net.Http.HttpRequestDispatcher";
static constexpr double ResendSeconds = 1;
static constexpr double PatienceSeconds = 2; // of the others

HttpRequestDispatcher::HttpRequestDispatcher(const std::string& host, std::uint32_t port)
    : _address(Format("http://{0}:{1}/", host, port)),
      _version(App::Settings::BuildTag::GetTag())
{}

bool HttpRequestDispatcher::Send(std::shared_ptr<const HttpRequestBase> request, const std::string& token)
{
    if (_isDisposed)
        return false;
    if (request->RequiresAuthorization() && token.empty())
        return DebugLogger::LogErrorWithType(
            false, Format("Attempt to create request that requires authorization ({0}) without any token.",
                          TypeOf(*request).FullName));

    _requestQueue.push_back(std::make_shared<PreparedRequest>(request, Prepare(*request, token)));
    StartNext();
    return true;
}

void HttpRequestDispatcher::Dispose()
{
    _isDisposed = true;
    _requestQueue.clear();
    _currentRequest = nullptr;
    for (auto& sent : std::exchange(_underWay, {}))
    {
        sent->Call.Abort();
        sent->Resend.Cancel();
    }
    _patience.Cancel();
}

HttpRequest HttpRequestDispatcher::Prepare(const HttpRequestBase& request, const std::string& token) const
{
    HttpRequest message{.Method = request.RequestMethod(),
                        .Url = _address + request.RequestPath(),
                        .TotalSeconds = 0,
                        .SilentSeconds = SilentSeconds};
    if (request.RequiresAuthorization())
        message.Headers.push_back({HEADER_AUTH_TOKEN, token});
    message.Headers.push_back({HEADER_VERSION_TOKEN, _version});

    if (!CarriesBody(message.Method))
        return message;
    message.Headers.push_back(
        {HEADER_CONTENT_TYPE, std::string(request.HasBody() ? JsonBodySerializer::ContentType : "multipart/mixed")});
    if (!request.HasBody())
        return message;
    message.Headers.push_back({HEADER_KEY, Guid::New().ToString()});
    message.Body = JsonBodySerializer::WriteBody(request);
    return message;
}

bool HttpRequestDispatcher::PreparedRequest::Changes(const PreparedRequest& other) const
{
    return IsOrder() && (Message.Url == other.Message.Url || !(Request->StandsAlone() || other.Request->StandsAlone()));
}

void HttpRequestDispatcher::StartNext()
{
    const auto next = std::ranges::find_if(_requestQueue, [this](auto& waiting) {
        return !waiting->IsOrder() ||
               std::ranges::none_of(_underWay, [&](auto& earlier) { return earlier->Changes(*waiting); });
    });
    if (_currentRequest || next == _requestQueue.end())
        return;
    _currentRequest = _underWay.emplace_back(*next);
    _requestQueue.erase(next);
    Depart(_currentRequest);
}

void HttpRequestDispatcher::Depart(const Sent& sent)
{
    sent->IsOvertaken = false;
    sent->Departure = Clock::RealNow();
    const Delegate<void(const Sent&, const HttpResult&)> completed(this, &HttpRequestDispatcher::OnCompleted);
    sent->Call = SendHttp(sent->Message, [completed, sent](auto& result) { completed(sent, result); });
    if (sent == _currentRequest)
        _patience.AfterRealTime(sent->Request->StandsAlone() ? 0 : PatienceSeconds,
                                {this, &HttpRequestDispatcher::LetOthersPass});
}

void HttpRequestDispatcher::LetOthersPass()
{
    _currentRequest = nullptr;
    StartNext();
}

std::shared_ptr<ServerResponseBase> HttpRequestDispatcher::ReadAnswer(const PreparedRequest& sent,
                                                                      const HttpResult& result)
{
    auto& answer = result.Response;
    if (Platform() == PlatformKind::Developer && !sent.Request->DisableLogging())
        EngineLog::Info("{0}", MakeResponseReport(sent.Message, answer));

    auto contentType = FindHeader(answer.Headers, HEADER_CONTENT_TYPE).value_or("");
    if (!contentType.contains(JsonBodySerializer::ContentType))
        DebugLogger::LogError(Tag, Format("Invalid Content-Type received. Expected: {0}, Actual: {1}",
                                          JsonBodySerializer::ContentType, contentType));
    else if (result.IsTooLarge)
        DebugLogger::LogError(Tag, Format("The answer to {0} is too large", TypeOf(*sent.Request).FullName));
    else
        return ReadResponse(sent.Request, answer.Status, answer.Body);
    return MakeUnreadableResponse(sent.Request, answer.Status);
}

void HttpRequestDispatcher::OnCompleted(const Sent& sent, const HttpResult& result)
{
    if (_isDisposed)
        return;

    TellChange(*sent, result);
    const bool hasArrived = result.State == HttpRequestState::Finished;
    sent->WasResent |= !hasArrived || result.WasResent;
    if (result.HasLeft)
        sent->SecondsInVain +=
            std::clamp<double>(Clock::RealNow() - sent->Departure, ResendSeconds, sent->Message.SilentSeconds);

    if (!hasArrived && !IsGivenUp(*sent))
        return DepartLater(sent);
    if (hasArrived && sent->IsOvertaken)
        return Depart(sent);

    std::erase(_underWay, sent);
    if (sent == _currentRequest)
        _currentRequest = nullptr;
    OvertakeQuestions(*sent);
    const auto self = Handle();
    Guard(nullptr, [&] {
        const auto answer = hasArrived ? ReadAnswer(*sent, result) : MakeUnreadableResponse(sent->Request, 0);
        answer->WasResent = sent->WasResent;
        OnResponseReceived.Raise(sent->Request, answer);
    });
    if (self.Find())
        StartNext();
}

void HttpRequestDispatcher::DepartLater(const Sent& sent)
{
    const Delegate<void(const Sent&)> depart(this, &HttpRequestDispatcher::Depart);
    sent->Resend.AfterRealTime(ResendSeconds, [depart, sent] { depart(sent); });

    // its route may be broken beside healthy ones
    if (sent == _currentRequest && sent->SecondsInVain >= PatienceSeconds)
        LetOthersPass();
}

void HttpRequestDispatcher::OvertakeQuestions(const PreparedRequest& done)
{
    for (auto& other : _underWay)
    {
        const bool isOlder = other->Message.Url == done.Message.Url && other->Departure < done.Departure;
        other->IsOvertaken |= !other->IsOrder() && (isOlder || done.Changes(*other));
    }
}

void HttpRequestDispatcher::TellChange(const PreparedRequest& sent, const HttpResult& result)
{
    const auto route = Format("[{0}] {1}", HttpMethodName(sent.Message.Method), WithoutIds(sent.Message.Url));
    if (result.State == HttpRequestState::Finished)
    {
        if (_failingRoutes.erase(route) > 0)
            EngineLog::Info("[{0}]: {1} answers again", Tag, route);
    }
    else if (_failingRoutes.insert(route).second)
        DebugLogger::LogError(Tag,
                              Format("Request {0} failed with state: {1}{2}", route, HttpRequestStateName(result.State),
                                     result.Failure.empty() ? "" : ", " + result.Failure));
}

bool HttpRequestDispatcher::IsGivenUp(const PreparedRequest& sent)
{
    // nobody waits for what a battle server reports, but a match's result must not be lost
    const bool isReport = sent.Request->RequestPath().starts_with("internal/");
    return sent.SecondsInVain >= sent.Message.SilentSeconds * (sent.IsOrder() ? 2 : 1) && !isReport;
}

}
