/*
 * Refreshes the world's time at the start of the initialization, simulation and presentation
 * groups. The base class does the work, and a derived class only adds its group and the flag that
 * picks the fixed step or the frame's delta. First together with After places each one right
 * behind the command buffer that opens its group.
 */
#pragma once

#include "battle/foundation/battle_types.h"
#include "engine/ecs/command_buffer_systems.h"

namespace Mechanic::Battle::Impl::Shared::System
{

// Gives the world the time of the frame loop, before other systems of the group read it.
class UpdateTimeSystem : public ECS::System
{
protected:
    explicit UpdateTimeSystem(bool isFixedDeltaTime) : _isFixedDeltaTime(isFixedDeltaTime) {}

    void OnUpdate() override;

private:
    const bool _isFixedDeltaTime;
};

class UpdateInitializationTimeSystem final : public UpdateTimeSystem
{
public:
    static void Declare(ECS::SystemSchedule& runs)
    {
        runs.In<ECS::InitializationSystemGroup>().First().After<ECS::BeginInitializationCommandBufferSystem>();
    }
    UpdateInitializationTimeSystem() : UpdateTimeSystem(false) {}
};

class UpdateSimulationTimeSystem final : public UpdateTimeSystem
{
public:
    static void Declare(ECS::SystemSchedule& runs)
    {
        runs.In<ECS::SimulationSystemGroup>().First().After<ECS::BeginSimulationCommandBufferSystem>();
    }
    // True, as the simulation advances by fixed steps, not by frames.
    UpdateSimulationTimeSystem() : UpdateTimeSystem(true) {}
};

class UpdatePresentationTimeSystem final : public UpdateTimeSystem
{
public:
    static void Declare(ECS::SystemSchedule& runs)
    {
        runs.In<ECS::PresentationSystemGroup>().First().After<ECS::BeginPresentationCommandBufferSystem>();
    }
    UpdatePresentationTimeSystem() : UpdateTimeSystem(false) {}
};

}
