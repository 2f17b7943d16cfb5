#include "client/battle/prediction/network_analytics_systems.h"

#include "app/client/client_app.h"
#include "battle/foundation/replication/snapshot_components.h"
#include "engine/loop/clock.h"
#include "telemetry/client/client_statistics_emitter_facade.h"

#include <cmath>

namespace Mechanic::Battle::Impl::Client::System
{

using Shared::Component::Snapshot::TagMainPlayer;

namespace
{

// The world may end after the application.
App::Statistics::Client::ClientStatisticsEmitterFacade* FindStatistics()
{
    auto* app = App::Client::ClientApp::Find();
    return app ? app->FindClientStatistics() : nullptr;
}

void SendStatistics()
{
    if (auto* statistics = FindStatistics())
        statistics->SendBattleNetworkingStats();
}

}

void CommandLatencyAnalyticsSystem::OnCreate() { RequireSingleton<TagMainPlayer>(); }

void CommandLatencyAnalyticsSystem::OnUpdate()
{
    const float takenAt = _history.LastAcknowledgedFrameRealTime();
    if (auto* statistics = FindStatistics(); statistics && !std::isnan(takenAt))
        statistics->RecordCommandLatency((float(Lib::Engine::Clock::RealNow()) - takenAt) * 1000);
}

void SendNetworkStatisticsEventSystem::OnCreate() { RequireSingleton<TagMainPlayer>(); }

void SendNetworkStatisticsEventSystem::OnUpdate()
{
    if (_nextEventTime && Time().Elapsed < *_nextEventTime)
        return;
    if (_nextEventTime)
        SendStatistics();
    _nextEventTime = Time().Elapsed + PERIOD_SECONDS;
}

void SendNetworkStatisticsEventSystem::OnDestroy() { SendStatistics(); }

}
