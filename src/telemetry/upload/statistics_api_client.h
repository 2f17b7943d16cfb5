#pragma once

#include "engine/loop/task.h"
#include "engine/net/http_call.h"

#include <string>
#include <string_view>
#include <vector>

namespace Lib::Net::Statistics
{

// Posts batches, apart from the meta server's queue and without any header.
class StatisticsApiClient
{
public:
    static constexpr std::string_view TAG = "StatisticsApiClient";

    explicit StatisticsApiClient(std::string sendBatchEndpointUri)
        : _sendBatchEndpointUri(std::move(sendBatchEndpointUri))
    {}
    ~StatisticsApiClient() { Dispose(); }

    StatisticsApiClient(const StatisticsApiClient&) = delete;
    StatisticsApiClient& operator=(const StatisticsApiClient&) = delete;

    // True for any answer, also a 500: the endpoint may have taken a part, which a resend would count twice.
    Engine::Task<bool> SendStatisticsBatchAsync(std::string body);

    // Aborts what is in flight and cancels its tasks.
    void Dispose();

private:
    struct PendingRequest
    {
        Engine::HttpCall Call;
        Engine::TaskSource<bool> Outcome;
    };

    std::string _sendBatchEndpointUri;
    std::vector<PendingRequest> _pendingRequests;
};

}
