/*
 * Wraps the steps that prepare a world, join it to the frame loop and take it out again. Config
 * data enters as components on entities of their own, where systems can query them.
 */
#include "battle/foundation/world/world_extensions.h"

#include "battle/foundation/world/update_time_systems.h"
#include "engine/ecs/command_buffer_systems.h"
#include "engine/ecs/world_loop.h"

namespace Lib::Engine::ECS
{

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
    // Presentation gets an opening buffer only, unlike the other two groups.
    world.AddSystem<BeginInitializationCommandBufferSystem>();
    world.AddSystem<EndInitializationCommandBufferSystem>();
    world.AddSystem<BeginSimulationCommandBufferSystem>();
    world.AddSystem<EndSimulationCommandBufferSystem>();
    world.AddSystem<BeginPresentationCommandBufferSystem>();
}

void SortAllSystemAndAddTime(World& world)
{
    using namespace Mechanic::Battle::Impl::Shared::System;
    // Added before the sort, so that it can place them by their Declare.
    world.AddSystem<UpdateInitializationTimeSystem>();
    world.AddSystem<UpdatePresentationTimeSystem>();
    world.AddSystem<UpdateSimulationTimeSystem>();
    world.SortSystems();
}

void AddWorldToPlayerLoop(World& world) { AddToFrameLoop(world); }

void RemoveWorldFromPlayerLoop(World& world)
{
    // Before the removal, so that the loop finds nothing to start meanwhile.
    world.StopUpdates();
    RemoveFromFrameLoop(world);
}

}
