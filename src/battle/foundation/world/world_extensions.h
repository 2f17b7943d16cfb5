#pragma once

#include "config/ab/features_data.h"
#include "config/forward.h"
#include "config/resources/resource_id.h"
#include "engine/ecs/world.h"

// The set-up of a battle world, in this order: CreateEntityNull, the entities below and those of the factory, all
// systems, SortAllSystemAndAddTime, AddWorldToPlayerLoop.
namespace Lib::Engine::ECS
{

// Comes first and takes index 0, so that no entity of the battle has it.
void CreateEntityNull(World& world);

// Systems of both sides read it, so every battle world needs it.
void CreateFeaturesData(World& world, const App::Client::Shared::ABTesting::FeaturesData& features);

// on the server only
void CreateScenarioData(World& world,
                        Resources::ResourceId<Mechanic::Battle::Impl::Shared::Configs::ScenarioConfig> id);

void CreateAndAddDefaultCommandBufferSystems(World& world);

// Once, after the last system. From then on the world's time follows the frame loop.
void SortAllSystemAndAddTime(World& world);

// From the next frame on the world runs: its simulation once per fixed step, after the worlds that joined before; the
// other two groups once per frame.
void AddWorldToPlayerLoop(World& world);

// The first step to a world's end: no system of it starts any more, not even in the rest of this frame. It may be
// disposed after the frame.
void RemoveWorldFromPlayerLoop(World& world);

}
