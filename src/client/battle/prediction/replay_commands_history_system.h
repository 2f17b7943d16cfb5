#pragma once

#include "battle/foundation/components/commands.h"
#include "client/battle/prediction/prediction_plot.h"
#include "core/bus/app_messages.h"
#include "core/bus/unsubscriber.h"
#include "engine/ecs/system_group.h"

#include <limits>
#include <optional>
#include <span>
#include <vector>

// The client doesn't wait for the server to move its own fighter.
//
// - Each tick applies the newest commands to the fighter's server entity, by the server's rules.
// - A server state overwrites that entity. All commands that it doesn't acknowledge are then applied again, oldest
//   first and in the same frame.
// - Only walking, turning and held casts are predicted. All else comes as a correction.
namespace Mechanic::Battle::Impl::Client::System
{

class CommandsHistorySystem;

// One step of prediction.
class ReplaySystemGroup final : public ECS::SystemGroup
{
public:
    static void Declare(ECS::SystemSchedule& runs)
    {
        runs.In<ECS::SimulationSystemGroup>().After<CommandsHistorySystem>();
    }
};

// Keeps the commands that the server has not acknowledged yet.
class ReplayCommandsHistorySystem final : public ECS::System, public Lib::Engine::Receiver
{
public:
    // In seconds. A history that has grown so long starts afresh.
    static constexpr float MAX_HISTORY_DURATION = 2;

    struct SimulatedSnapshot
    {
        Shared::Component::Commands::CommandsSnapshot Snapshot;
        // since the last server state
        bool IsSimulated = false;
        // when it was taken: of its tick, and since the process began
        double ClientTime = 0;
        double RealClientTime = 0;
    };

    static void Declare(ECS::SystemSchedule& runs) { runs.In<ReplaySystemGroup>(); }

    // none unless a developer wants it
    std::optional<PredictionPlot> Plot;

    void RecordCommandsToReplayHistory(const Shared::Component::Commands::CommandsSnapshot& snapshot);

    // oldest first
    std::span<SimulatedSnapshot> CommandsSnapshotHistory() { return std::span(_entries).first(_count); }
    SimulatedSnapshot* TryGetFirstSnapshotToSimulate();

    // When the last acknowledged commands were taken. NaN before the first, and after a pause.
    double LastAcknowledgedFrameRealTime() const { return _lastAcknowledgedFrameRealTime; }

protected:
    void OnCreate() override;
    void OnUpdate() override { RemoveAcknowledgedJoystickHistory(); }
    void OnDestroy() override { _unsubscriber.UnsubscribeAll(); }

private:
    void RemoveAcknowledgedJoystickHistory();
    void HandleAppStatus(const App::AppClosedStatusMessage& message);

    float _maxHistoryFrameSize = 0;
    // Those behind the count keep their memory for later ones.
    std::vector<SimulatedSnapshot> _entries;
    std::size_t _count = 0;
    std::int64_t _serverLead = 0; // by how much its ticks are ahead of the commands' frames
    double _lastAcknowledgedFrameRealTime = std::numeric_limits<double>::quiet_NaN();
    Lib::Basis::Unsubscriber _unsubscriber;
};

}
