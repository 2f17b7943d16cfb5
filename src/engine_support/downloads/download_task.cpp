#include "engine_support/downloads/download_task.h"

#include "core/basis/formats.h"
#include "core/logging/debug_logger.h"
#include "engine/base/error_message.h"
#include "engine/loop/clock.h"
#include "engine_support/downloads/download_exception.h"
#include "engine_support/downloads/provider_stat_log.h"

#include <fmt/format.h>

namespace Lib::Engine::Utils
{

namespace
{

using Assets::ResourceProviders::ProviderStatLog;
using enum ProviderStatLog::Action;

constexpr std::string_view tag = "DownloadTask";
constexpr int usualRedirectLimit = 32;

std::string GetResponseInfo(std::string_view url, const SideFileRequest& request)
{
    auto info = fmt::format("{}|{}", url, HttpRequestStateName(request.State()));
    if (!request.Head())
        return info + "|(response is null)";
    for (auto name :
         {"Server", "cf-ray", "cf-request-id", "Content-Type", "Content-Encoding", "Content-Length", "cf-cache-status"})
        info += fmt::format("|{}", FindHeader(request.Head()->Headers, name).value_or(""));
    return info;
}

void ReportFinished(std::int64_t bytes, double seconds)
{
    const auto speed = static_cast<std::int64_t>(static_cast<double>(bytes) / std::max(seconds, 0.001));
    ProviderStatLog::SendDebugEvent(
        Lodestores_DownloadFinished,
        fmt::format("Downloaded {} over {:.2f}s, avg {}/s", bytes, seconds, Basis::DownloadSize(speed)));
}

}

DownloadTask::~DownloadTask()
{
    if (!_isDisposed)
        Logging::DebugLogger::LogError(
            tag, fmt::format("Download task for {} was not disposed!", _isRunning ? _request->Request().Url : ""));
    Dispose();
}

Task<> DownloadTask::Start(std::string uri, Files::Path downloadPath, std::int64_t bytesToDownload, int timeout,
                           int redirectLimit)
{
    if (_isRunning || _isDisposed)
        throw InvalidOperationError("Can't start an already started task");

    const auto self = shared_from_this();
    const auto startedAt = Clock::RealNow();
    _isRunning = true;
    _bytesToDownload = bytesToDownload;
    _request = std::make_shared<SideFileRequest>(SideFileRequest::Order{
        .Request = {.Url = uri,
                    .ConnectSeconds = CONNECTION_TIMEOUT_S,
                    .TotalSeconds = static_cast<double>(std::max(timeout, 0)),
                    .RedirectLimit = redirectLimit > 0 ? redirectLimit : usualRedirectLimit},
        .Destination = downloadPath,
        .Size = bytesToDownload,
        .IsSizeLimit = LimitsSize,
    });
    _request->Start();

    std::exception_ptr failure;
    try
    {
        co_await Watch(uri);
    }
    catch (const Error& error)
    {
        failure = std::current_exception();
        ProviderStatLog(tag).SendAndLogErrorEvent(error.Message() + error.StackText());
    }

    _request->Abort();
    _isRunning = false;
    ReportFinished(_request->NewBytes(), Clock::RealNow() - startedAt);
    if (failure)
        std::rethrow_exception(failure);
}

Task<> DownloadTask::Watch(std::string uri)
{
    auto reportedAt = Clock::UnscaledNow();
    std::int64_t seenBytes = 0;
    double idle = 0;
    while (!_request->IsDone())
    {
        // before its first byte only the request's own limits end it
        if (std::exchange(seenBytes, _request->NewBytes()) != _request->NewBytes() || seenBytes == 0)
            idle = 0;
        if (idle > IDLE_TIMEOUT_S)
            throw TimeoutError(fmt::format("Request {} timed out after {} seconds.", uri, IDLE_TIMEOUT_S));

        if (Clock::UnscaledNow() - reportedAt > 1)
        {
            reportedAt = Clock::UnscaledNow();
            ProviderStatLog::SendDebugEvent(Lodestores_BundleDownloadProgress,
                                            fmt::format("{}: {}", uri, DownloadedBytes()));
        }

        idle += TIME_STEP_S;
        co_await RealSeconds(TIME_STEP_S);
        if (_isDisposed)
            throw DownloadException("Download was aborted");
    }

    LastResponseInfo = GetResponseInfo(uri, *_request);
    if (!_request->Failure().empty())
        throw DownloadException(LastResponseInfo + "\n" + _request->Failure());
}

float DownloadTask::DownloadProgress() const
{
    return _bytesToDownload > 0 ? static_cast<float>(DownloadedBytes()) / static_cast<float>(_bytesToDownload) : 0;
}

void DownloadTask::Dispose()
{
    _isDisposed = true;
    if (_request)
        _request->Abort();
}

}
