#pragma once

#include "client/battle/prediction/replay_commands_history_system.h"

// Both run while the own fighter exists.
namespace Mechanic::Battle::Impl::Client::System
{

// Measures in each tick how old the last acknowledged commands are, so a stalled line shows as growing samples.
class CommandLatencyAnalyticsSystem final : public ECS::System
{
public:
    static void Declare(ECS::SystemSchedule& runs)
    {
        runs.In<ECS::SimulationSystemGroup>().After<CommandsHistorySystem>().Before<ReplaySystemGroup>();
    }

    explicit CommandLatencyAnalyticsSystem(const ReplayCommandsHistorySystem& history) : _history(history) {}

protected:
    void OnCreate() override;
    void OnUpdate() override;

private:
    const ReplayCommandsHistorySystem& _history;
};

// Reports ping and command latency once a minute, and the rest at the world's end.
class SendNetworkStatisticsEventSystem final : public ECS::System
{
public:
    static constexpr double PERIOD_SECONDS = 60;

    static void Declare(ECS::SystemSchedule& runs) { runs.In<ECS::SimulationSystemGroup>(); }

protected:
    void OnCreate() override;
    void OnUpdate() override;
    void OnDestroy() override;

private:
    // none before the fighter has appeared
    std::optional<double> _nextEventTime;
};

}
