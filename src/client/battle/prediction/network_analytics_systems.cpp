/*
 * Feeds two client statistics while the main player exists. One system turns the real time at
 * which the last acknowledged commands were taken into a latency sample on each tick; the other
 * sends the networking stats at intervals and once more on destroy. Without a statistics facade
 * nothing is recorded or sent.
 */
#include "client/battle/prediction/network_analytics_systems.h"

#include "battle/foundation/replication/snapshot_components.h"
#include "engine/loop/clock.h"
#include "telemetry/client/client_statistics_emitter_facade.h"
#include "telemetry/client/client_statistics_initializer.h"

#include <cmath>

namespace Mechanic::Battle::Impl::Client::System
{

using App::Statistics::Client::ClientStatisticsInitializer;
using Shared::Component::Snapshot::TagMainPlayer;

static void SendStatistics()
{
    if (auto* statistics = ClientStatisticsInitializer::FindFacade())
        statistics->SendBattleNetworkingStats();
}

void CommandLatencyAnalyticsSystem::OnCreate() { RequireSingleton<TagMainPlayer>(); }

void CommandLatencyAnalyticsSystem::OnUpdate()
{
    const double takenAt = _history.LastAcknowledgedFrameRealTime();
    if (auto* statistics = ClientStatisticsInitializer::FindFacade(); statistics && !std::isnan(takenAt))
        statistics->RecordCommandLatency(float(Lib::Engine::Clock::RealNow() - takenAt) * 1000);
}

void SendNetworkStatisticsEventSystem::OnCreate() { RequireSingleton<TagMainPlayer>(); }

void SendNetworkStatisticsEventSystem::OnUpdate()
{
    if (_nextEventTime && Time().Elapsed < *_nextEventTime)
        return;
    if (_nextEventTime)
        SendStatistics();
    // The first tick only sets the time: started at 10, it sends at 70, then 60 after that
    // sending.
    _nextEventTime = Time().Elapsed + PERIOD_SECONDS;
}

void SendNetworkStatisticsEventSystem::OnDestroy() { SendStatistics(); }

}
