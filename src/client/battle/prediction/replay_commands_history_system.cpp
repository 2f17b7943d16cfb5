/*
 * Holds taken commands until the server acknowledges them. Recording appends at the end, the
 * replay systems ask for the first entry not simulated, and each step begins by dropping from the
 * front what is acknowledged. The first _count elements of _entries are the live history, which
 * has to be in ascending frame order; those behind are spare. The acknowledged entry also leaves
 * its real time, from which latency is measured.
 */
#include "client/battle/prediction/replay_commands_history_system.h"

#include "battle/foundation/components/client_components.h"
#include "battle/foundation/replication/snapshot_components.h"
#include "config/app_settings/app_settings.h"
#include "config/game_config/game_config.h"
#include "config/game_config/game_config_provider.h"
#include "core/bus/message_pub_sub.h"
#include "engine/loop/clock.h"

#include <algorithm>

namespace Mechanic::Battle::Impl::Client::System
{

using namespace Shared::Component::Snapshot;

void ReplayCommandsHistorySystem::OnCreate()
{
    RequireSingleton<TagMainPlayer>();
    auto& config = Shared::Configs::GameConfigProvider::Instance().GetGameConfig().GeneralConfig;
    // With a step of 0.05 s, for example, 2 / 0.05 gives 40 entries.
    _maxHistoryFrameSize = MAX_HISTORY_DURATION / config.FixedTimestep;
    if (App::Settings::AppSettings::ShouldPlotlineClientSidePrediction())
        Plot.emplace();

    Lib::Basis::AddTo(Lib::Basis::MessagePubSub::Instance().Subscribe<App::AppClosedStatusMessage>(
                          {this, &ReplayCommandsHistorySystem::HandleAppStatus}),
                      _unsubscriber);
}

void ReplayCommandsHistorySystem::RecordCommandsToReplayHistory(
    const Shared::Component::Commands::CommandsSnapshot& snapshot)
{
    // All waiting commands are dropped at once, and the new one becomes the first.
    if (float(_count) >= _maxHistoryFrameSize)
        _count = 0;
    if (_count == _entries.size())
        _entries.emplace_back();

    auto& entry = _entries[_count++];
    entry.Snapshot = snapshot;
    entry.IsSimulated = false;
    entry.ClientTime = Time().Elapsed;
    entry.RealClientTime = Lib::Engine::Clock::RealNow();
}

ReplayCommandsHistorySystem::SimulatedSnapshot* ReplayCommandsHistorySystem::TryGetFirstSnapshotToSimulate()
{
    auto history = CommandsSnapshotHistory();
    auto found = std::ranges::find(history, false, &SimulatedSnapshot::IsSimulated);
    return found == history.end() ? nullptr : &*found;
}

void ReplayCommandsHistorySystem::RemoveAcknowledgedJoystickHistory()
{
    auto& entities = EntityManager();
    const auto fighter = entities.SingletonEntity<TagMainPlayer>();
    auto* last = entities.Find<LastAcknowledgedFrameComponent>(fighter);
    if (!last)
        return;

    const auto acknowledged = std::abs(std::int64_t(last->Value));
    auto history = CommandsSnapshotHistory();
    auto waiting = history.begin();
    // Only an exact match renews the time. When the same frame is acknowledged again, its entry is
    // gone and the old time stays.
    for (; waiting != history.end() && waiting->Snapshot.Frame <= acknowledged; ++waiting)
        if (waiting->Snapshot.Frame == acknowledged)
            _lastAcknowledgedFrameRealTime = waiting->RealClientTime;

    // It is negative while the server repeats that frame. He has walked on meanwhile, and but for the newest, the
    // commands of these ticks are never taken: applied as well, they would take him twice as far.
    if (auto* packet = entities.Find<Component::PacketFrameComponent>(fighter))
    {
        // If frame 100 is acknowledged in packet 103, the lead is 3. When packet 106 then brings
        // -100, 106 - 3 = 103, so frames 101 and 102 are dropped and 103 stays.
        if (last->Value >= 0)
            _serverLead = packet->Value - acknowledged;
        while (waiting != history.end() && waiting->Snapshot.Frame < packet->Value - _serverLead)
            ++waiting;
    }

    // Moves the dropped entries behind the live ones, where later recordings reuse their memory.
    std::ranges::rotate(history, waiting);
    _count = std::size_t(history.end() - waiting);
}

// The pause would count as latency.
void ReplayCommandsHistorySystem::HandleAppStatus(const App::AppClosedStatusMessage& message)
{
    if (!message.IsApplicationStopped())
        _lastAcknowledgedFrameRealTime = std::numeric_limits<float>::quiet_NaN();
}

}
