#pragma once

#include "battle/foundation/identity/subject.h"
#include "config/forward.h"
#include "engine/ecs/archetype.h"

#include <cstdint>

namespace Lib::Engine::ECS
{

class EntityManager;

}

namespace Mechanic::Battle::Impl::Server::Loot
{

struct LootSpawnData;

}

namespace Mechanic::Battle::Impl::Shared
{

namespace Component
{

class IdentityFabric;

}

ECS::Archetype GetLootArchetype();
ECS::Archetype GetStaticLootArchetype();

// Loot that somebody dropped, where its flight ended.
Component::Subject CreateLoot(ECS::EntityManager& entities, Component::IdentityFabric& identities,
                              const Server::Loot::LootSpawnData& drop);

// Loot that lies at an authored place of the scene; its rotation is in radians. Other than actors it is born awake.
// Loot without an item is a NullReferenceError.
Component::Subject CreateStaticLoot(ECS::EntityManager& entities, Component::IdentityFabric& identities,
                                    ResourceId<Configs::LootConfig> config, Lib::Engine::Vector3 position,
                                    float rotation, std::uint16_t level);

}
