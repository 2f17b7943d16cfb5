#pragma once

#include "client/battle/prediction/replay_commands_history_system.h"
#include "client/battle/world/client_system_groups.h"

namespace Mechanic::Battle::Impl::Client::System
{

class CreateIdentitySystem;

// Notices that a server state has overwritten the own fighter, which takes his TagReplay, and has all waiting commands
// applied again. Who is dead or down is not predicted.
class InitReplayDataSystem final : public ECS::System
{
public:
    static void Declare(ECS::SystemSchedule& runs)
    {
        runs.In<SynchronizationSystemGroup>().After<CreateIdentitySystem>();
    }

    explicit InitReplayDataSystem(ReplayCommandsHistorySystem& history) : _history(history) {}

protected:
    void OnCreate() override;
    void OnUpdate() override;

private:
    void PlotServerState(Entity fighter);

    ReplayCommandsHistorySystem& _history;
    ECS::Query _overwritten;
};

// Makes one step of prediction for each command that waits for it.
class SimulateReplayGroupSystem final : public ECS::System
{
public:
    static void Declare(ECS::SystemSchedule& runs)
    {
        runs.In<SynchronizationSystemGroup>().After<InitReplayDataSystem>();
    }

    explicit SimulateReplayGroupSystem(ReplayCommandsHistorySystem& history) : _history(history) {}

protected:
    void OnCreate() override;
    void OnUpdate() override;

private:
    ReplayCommandsHistorySystem& _history;
    ReplaySystemGroup* _step = nullptr;
};

}
