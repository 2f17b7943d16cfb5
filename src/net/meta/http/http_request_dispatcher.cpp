#include "net/meta/http/http_request_dispatcher.h"

#include "config/app_settings/build_tag.h"
#include "core/logging/debug_logger.h"
#include "engine/base/guid.h"
#include "engine/base/process.h"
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
static constexpr double QuestionSeconds = 3; // for which what the player does waits
static constexpr int MostSilences = 4;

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

    _requestQueue.push_back({request, Prepare(*request, token)});
    StartNext();
    return true;
}

void HttpRequestDispatcher::Dispose()
{
    _isDisposed = true;
    _requestQueue.clear();
    _currentRequest.reset();
    _call.Abort();
    _resend.Cancel();
    _patience.Cancel();
}

HttpRequest HttpRequestDispatcher::Prepare(const HttpRequestBase& request, const std::string& token) const
{
    HttpRequest message{.Method = request.RequestMethod(),
                        .Url = _address + request.RequestPath(),
                        .TotalSeconds = TimeoutSeconds,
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

void HttpRequestDispatcher::StartNext()
{
    if (_currentRequest || _requestQueue.empty())
        return;
    _currentRequest = std::move(_requestQueue.front());
    _requestQueue.pop_front();
    SendCurrent();
}

void HttpRequestDispatcher::SendCurrent()
{
    _call = SendHttp(_currentRequest->Message, {this, &HttpRequestDispatcher::OnCompleted});
    if (!CarriesBody(_currentRequest->Message.Method))
        _patience.AfterRealTime(QuestionSeconds, {this, &HttpRequestDispatcher::LetOrdersPass});
}

void HttpRequestDispatcher::LetOrdersPass()
{
    if (std::ranges::any_of(_requestQueue, [](auto& waiting) { return CarriesBody(waiting.Message.Method); }))
        return _call.Abort();
    _patience.AfterRealTime(QuestionSeconds, {this, &HttpRequestDispatcher::LetOrdersPass});
}

void HttpRequestDispatcher::MoveBack()
{
    _requestQueue.push_back(*std::exchange(_currentRequest, std::nullopt));
    StartNext();
}

static std::shared_ptr<ServerResponseBase> ReadAnswer(const std::shared_ptr<const HttpRequestBase>& request,
                                                      const HttpResult& result)
{
    auto& answer = result.Response;
    auto contentType = FindHeader(answer.Headers, HttpRequestDispatcher::HEADER_CONTENT_TYPE).value_or("");
    if (!contentType.contains(JsonBodySerializer::ContentType))
        DebugLogger::LogError(Tag, Format("Invalid Content-Type received. Expected: {0}, Actual: {1}",
                                          JsonBodySerializer::ContentType, contentType));
    else if (result.IsTooLarge)
        DebugLogger::LogError(Tag, Format("The answer to {0} is too large", TypeOf(*request).FullName));
    else
        return ReadResponse(request, answer.Status, answer.Body);
    return MakeUnreadableResponse(request, answer.Status);
}

void HttpRequestDispatcher::OnCompleted(const HttpResult& result)
{
    if (_isDisposed)
        return;
    _patience.Cancel();
    if (result.State == HttpRequestState::Aborted)
        return MoveBack();
    TellChange(result);
    const bool hangs = result.State == HttpRequestState::TimedOut && ++_currentRequest->Silences == MostSilences;
    if (result.State != HttpRequestState::Finished && !hangs)
        return ResendLater(result);

    const auto finished = *std::exchange(_currentRequest, std::nullopt);
    if (Platform() == PlatformKind::Developer && !finished.Request->DisableLogging())
        EngineLog::Info("{0}", MakeResponseReport(finished.Message, result.Response));

    const auto self = Handle();
    Guard(nullptr, [&] {
        const auto answer = ReadAnswer(finished.Request, result);
        answer->WasResent = finished.WasResent;
        OnResponseReceived.Raise(finished.Request, answer);
    });
    if (self.Find())
        StartNext();
}

void HttpRequestDispatcher::TellChange(const HttpResult& result)
{
    if (std::exchange(_lastState, result.State) == result.State)
        return;
    auto& message = _currentRequest->Message;
    if (result.State == HttpRequestState::Finished)
        EngineLog::Info("[{0}]: {1} answers again", Tag, _address);
    else
        DebugLogger::LogError(Tag, Format("Request [{0}] {1} failed with state: {2}{3}", HttpMethodName(message.Method),
                                          WithoutIds(message.Url), HttpRequestStateName(result.State),
                                          result.Failure.empty() ? "" : ", " + result.Failure));
}

void HttpRequestDispatcher::ResendLater(const HttpResult& failure)
{
    _currentRequest->WasResent = true;
    const bool isSilentQuestion =
        failure.State == HttpRequestState::TimedOut && !CarriesBody(_currentRequest->Message.Method);
    _resend.AfterRealTime(ResendSeconds, {this, isSilentQuestion ? &HttpRequestDispatcher::MoveBack
                                                                 : &HttpRequestDispatcher::SendCurrent});
}

}
