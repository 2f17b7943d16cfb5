#pragma once

#include "battle/foundation/battle_types.h"
#include "engine/ecs/command_buffer_systems.h"

namespace Mechanic::Battle::Impl::Shared::System::Timer
{

class TimerSystemGroup final : public ECS::SystemGroup
{
public:
    static void Declare(ECS::SystemSchedule& runs) { runs.In<ECS::SimulationSystemGroup>(); }
};

// Counts the seconds that the server has simulated.
class UpdateServerTimeSystem final : public ECS::System
{
public:
    static void Declare(ECS::SystemSchedule& runs) { runs.In<TimerSystemGroup>().Always(); }

protected:
    void OnUpdate() override;

private:
    float _time = 0;
};

// Lets timers run. One that has run out is marked at the end of that tick and destroyed at the end of the next, so
// every system sees it expired exactly once, wherever it has its turn.
class UpdateTimerSystem final : public ECS::System
{
public:
    static void Declare(ECS::SystemSchedule& runs) { runs.In<TimerSystemGroup>(); }

protected:
    void OnCreate() override;
    void OnUpdate() override;

private:
    ECS::EndSimulationCommandBufferSystem* _barrierEndSimulation = nullptr;
    ECS::Query _running;
    ECS::Query _expired;
};

}
