/*
 * Turns connection events into a small state for the screens, and fires it after each of them.
 * Telemetry hears of reconnects and latency too, when its facade exists.
 */
#include "app/reconnect/reconnect_scope.h"

#include "telemetry/client/client_statistics_emitter_facade.h"
#include "telemetry/client/client_statistics_initializer.h"

namespace App::Client::Shared::Scopes
{

using Statistics::Client::ClientStatisticsInitializer;

void ReconnectScope::HandleDisconnect(bool isReconnect)
{
    if (isReconnect)
    {
        // Reported for each attempt, so one outage with three attempts counts three times.
        if (auto* statistics = ClientStatisticsInitializer::FindFacade())
            statistics->StartedReconnecting();
        State().IsReconnecting = true;
    }
    FireState();
}

void ReconnectScope::HandleConnect()
{
    State().IsReconnecting = false;
    FireState();
}

void ReconnectScope::HandleLatency(std::int32_t latencyRate)
{
    State().LatencyRate = latencyRate;
    FireState();

    if (auto* statistics = ClientStatisticsInitializer::FindFacade())
        statistics->RecordNetworkLatency(static_cast<float>(latencyRate));
}

}
