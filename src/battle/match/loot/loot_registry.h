#pragma once

#include "battle/foundation/battle_types.h"
#include "config/forward.h"
#include "engine/base/vectors.h"

#include <cstdint>
#include <unordered_map>

namespace Lib::Engine::ECS
{
class EntityManager;
}

namespace Mechanic::Battle::Impl::Shared::Component
{
class IdentityFabric;
}

namespace Mechanic::Battle::Impl::Server::Loot
{

struct LootSpawnData;

// The loot that lies on the ground, by the identity under which clients know it. All loot is made here.
class LootRegistry
{
public:
    // loot that somebody dropped, where its flight ended
    void Create(ECS::EntityManager& entities, Shared::Component::IdentityFabric& identities, const LootSpawnData& drop);
    // loot on a marker of the map; the rotation is in radians
    void CreateStatic(ECS::EntityManager& entities, Shared::Component::IdentityFabric& identities,
                      ResourceId<Shared::Configs::LootConfig> config, std::uint16_t level,
                      Lib::Engine::Vector3 position, float rotation);

    // Entity::Null for loot that has been taken, or never was
    Entity Find(std::uint32_t identity) const;
    bool ContainsKey(std::uint32_t identity) const { return _entities.contains(identity); }

    // The entity stays: its taker ends it.
    void Remove(std::uint32_t identity) { _entities.erase(identity); }

private:
    std::unordered_map<std::uint32_t, Entity> _entities;
};

}
