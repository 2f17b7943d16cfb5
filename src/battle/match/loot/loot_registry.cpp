/*
 * Makes loot entities and files them by identity, so that a request which names an identity finds
 * its entity by one hash lookup.
 */
#include "battle/match/loot/loot_registry.h"

#include "battle/foundation/factory/create_loot.h"
#include "battle/foundation/identity/identity_fabric.h"
#include "battle/match/loot/loot_spawn_data.h"

namespace Mechanic::Battle::Impl::Server::Loot
{

void LootRegistry::Create(ECS::EntityManager& entities, Shared::Component::IdentityFabric& identities,
                          const LootSpawnData& drop)
{
    auto loot = Shared::CreateLoot(entities, identities, drop);
    // An entry that exists is left as it is by emplace, so the identity has to be new, or Find
    // would go on returning the older entity.
    _entities.emplace(loot.Id, loot.Entity);
}

void LootRegistry::CreateStatic(ECS::EntityManager& entities, Shared::Component::IdentityFabric& identities,
                                ResourceId<Shared::Configs::LootConfig> config, std::uint16_t level,
                                Lib::Engine::Vector3 position, float rotation)
{
    auto loot = Shared::CreateStaticLoot(entities, identities, config, position, rotation, level);
    _entities.emplace(loot.Id, loot.Entity);
}

// Looks up with find rather than operator[], so asking for unknown identities adds no entries.
Entity LootRegistry::Find(std::uint32_t identity) const
{
    auto found = _entities.find(identity);
    return found == _entities.end() ? Entity::Null : found->second;
}

}
