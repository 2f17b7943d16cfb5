#include "battle/foundation/world/world_extensions.h"

#include "battle/foundation/world/update_time_systems.h"
#include "engine/ecs/command_buffer_systems.h"
#include "engine/loop/frame_loop.h"

#include <algorithm>

namespace Lib::Engine::ECS
{

namespace
{

LoopStep InitializationOf(World& world)
{
    return {StepKind::WorldInitialization, {&world, &World::UpdateInitialization}};
}
LoopStep SimulationOf(World& world) { return {StepKind::WorldSimulation, {&world, &World::UpdateSimulation}}; }
LoopStep PresentationOf(World& world) { return {StepKind::WorldPresentation, {&world, &World::UpdatePresentation}}; }

}

void CreateEntityNull(World& world) { world.EntityManager().CreateEntity(); }

void CreateFeaturesData(World& world, const App::Client::Shared::ABTesting::FeaturesData& features)
{
    auto& entities = world.EntityManager();
    entities.Add(entities.CreateEntity(), features);
}

void CreateScenarioData(World& world, Resources::ResourceId<Mechanic::Battle::Impl::Shared::Configs::ScenarioConfig> id)
{
    auto& entities = world.EntityManager();
    entities.Add(entities.CreateEntity(), id);
}

void CreateAndAddDefaultCommandBufferSystems(World& world)
{
    world.AddSystem<BeginInitializationCommandBufferSystem>();
    world.AddSystem<EndInitializationCommandBufferSystem>();
    world.AddSystem<BeginSimulationCommandBufferSystem>();
    world.AddSystem<EndSimulationCommandBufferSystem>();
    world.AddSystem<BeginPresentationCommandBufferSystem>();
}

void SortAllSystemAndAddTime(World& world)
{
    using namespace Mechanic::Battle::Impl::Shared::System;
    world.AddSystem<UpdateInitializationTimeSystem>();
    world.AddSystem<UpdatePresentationTimeSystem>();
    world.AddSystem<UpdateSimulationTimeSystem>();
    world.SortSystems();
}

void AddWorldToPlayerLoop(World& world)
{
    auto loop = CurrentLoop();
    loop.Phase(PhaseKind::Initialization).Steps.push_back(InitializationOf(world));
    loop.Phase(PhaseKind::FixedUpdate).Steps.push_back(SimulationOf(world));
    // ahead of the animators, which show in the same frame what views ask of them
    auto& presentation = loop.Phase(PhaseKind::PreLateUpdate).Steps;
    presentation.insert(presentation.begin(), PresentationOf(world));
    InstallLoop(std::move(loop));
}

void RemoveWorldFromPlayerLoop(World& world)
{
    world.StopUpdates();

    auto loop = CurrentLoop();
    const Delegate<void()> updates[] = {InitializationOf(world).Action, SimulationOf(world).Action,
                                        PresentationOf(world).Action};
    auto isOfWorld = [&](const LoopStep& step) { return std::ranges::find(updates, step.Action) != std::end(updates); };
    for (auto& phase : loop.Phases)
        std::erase_if(phase.Steps, isOfWorld);
    InstallLoop(std::move(loop));
}

}
