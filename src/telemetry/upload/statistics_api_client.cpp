#include "telemetry/upload/statistics_api_client.h"

#include "core/logging/debug_logger.h"

namespace Lib::Net::Statistics
{

using namespace Engine;

Task<bool> StatisticsApiClient::SendStatisticsBatchAsync(std::string body)
{
    std::erase_if(_pendingRequests, [](const PendingRequest& request) { return !request.Call.IsRunning(); });

    TaskSource<bool> outcome;
    auto call = SendHttp({.Method = HttpMethod::Post, .Url = _sendBatchEndpointUri, .Body = std::move(body)},
                         [outcome](const HttpResult& result) {
                             const bool isFinished = result.State == HttpRequestState::Finished;
                             const bool wasAwaited = outcome.SetResult(isFinished);
                             if (wasAwaited && !isFinished)
                                 Logging::DebugLogger::LogError(TAG, Format("SendBatch request failed with state {0}.",
                                                                            HttpRequestStateName(result.State)));
                         });
    _pendingRequests.push_back({call, outcome});
    return outcome.GetTask();
}

void StatisticsApiClient::Dispose()
{
    for (auto& request : std::exchange(_pendingRequests, {}))
    {
        request.Outcome.SetCancelled();
        request.Call.Abort();
    }
}

}
