#pragma once

#include "battle/foundation/battle_types.h"
#include "engine/ecs/system_group.h"

#include <optional>

namespace Mechanic::Battle
{
class IPlayerStateProvider;
}

namespace Mechanic::Battle::Impl::Server
{
class IBattleStatisticsEmitter;
}

namespace Mechanic::Battle::Impl::Shared::System
{

class SendSnapshotSystem;

// Tells clients how many players are left.
class BattleStatusUpdateSystem final : public ECS::System
{
public:
    static void Declare(ECS::SystemSchedule& runs)
    {
        runs.In<ECS::LateSimulationSystemGroup>().Before<SendSnapshotSystem>();
    }

    explicit BattleStatusUpdateSystem(const IPlayerStateProvider& playerStates) : _playerStates(playerStates) {}

protected:
    void OnCreate() override;
    void OnUpdate() override;

private:
    const IPlayerStateProvider& _playerStates;
};

// Tells telemetry how much real time passes from tick to tick.
class SimulationIntervalAnalyticsSystem final : public ECS::System
{
public:
    static void Declare(ECS::SystemSchedule& runs) { runs.In<ECS::LateSimulationSystemGroup>(); }

    explicit SimulationIntervalAnalyticsSystem(Server::IBattleStatisticsEmitter& statistics) : _statistics(statistics)
    {}

protected:
    void OnUpdate() override;

private:
    Server::IBattleStatisticsEmitter& _statistics;
    // A float would be too coarse on a server that has run for days.
    std::optional<double> _previousTime;
};

}
