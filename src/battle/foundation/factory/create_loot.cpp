/*
 * Creates loot entities of two kinds, dropped and static, which share the writing of identity,
 * loot and place in Create. Dropped loot also records its origin. Static loot has no origin, but a
 * world position tag, a sleep radius and a presence on the minimap that depends on its item.
 */
#include "battle/foundation/factory/create_loot.h"

#include "battle/foundation/components/loot_components.h"
#include "battle/foundation/factory/minimap_presence.h"
#include "battle/foundation/identity/identity_fabric.h"
#include "battle/foundation/space/space_components.h"
#include "battle/foundation/space/transform_component.h"
#include "battle/match/loot/loot_spawn_data.h"
#include "config/items/item_config.h"
#include "config/loot/loot_config.h"
#include "core/math/vector_extension.h"
#include "engine/base/checked.h"
#include "engine/ecs/entity_manager.h"

namespace Mechanic::Battle::Impl::Shared
{

using namespace Component;
using Component::Loot::LootComponent;
using Component::Loot::LootOriginComponent;
using Lib::Engine::Deref;
using Space::TransformComponent;

ECS::Archetype GetLootArchetype()
{
    return ECS::Archetype::Of<LootComponent, TransformComponent, Identity, LootOriginComponent>();
}

ECS::Archetype GetStaticLootArchetype()
{
    return ECS::Archetype::Of<LootComponent, TransformComponent, Identity, Space::TagWorldPositionId, SleepRadius>();
}

// The archetype must hold Identity, LootComponent and TransformComponent, which are set and not
// added. The returned Subject pairs the new identity with the entity.
static Subject Create(ECS::EntityManager& entities, IdentityFabric& identities, const ECS::Archetype& archetype,
                      const LootComponent& loot, const TransformComponent& place)
{
    auto identity = identities.AllocateIdentity();
    auto entity = entities.CreateEntity(archetype);
    entities.Set(entity, identity);
    entities.Set(entity, loot);
    entities.Set(entity, place);
    return identity.CreateSubject(entity);
}

Subject CreateLoot(ECS::EntityManager& entities, IdentityFabric& identities, const Server::Loot::LootSpawnData& drop)
{
    auto loot = Create(entities, identities, GetLootArchetype(), drop.ToComponent(), {drop.Position, 0});
    // Works only because GetLootArchetype includes LootOriginComponent; the static archetype has
    // none.
    entities.Set(loot.Entity, drop.Origin);
    return loot;
}

Subject CreateStaticLoot(ECS::EntityManager& entities, IdentityFabric& identities,
                         ResourceId<Configs::LootConfig> config, Lib::Engine::Vector3 position, float rotation,
                         std::uint16_t level)
{
    // first what may fail
    auto& item = Deref(Deref(config.Resource()).ItemConfig);
    auto isVisible = item.IsVisibleOnMap();
    auto isAlwaysVisible = item.IsAlwaysVisibleOnMap();

    auto loot = Create(entities, identities, GetStaticLootArchetype(), {config, level, {}, {}},
                       {Lib::Engine::Mathematics::VectorExtension::To2D(position), rotation});
    // Comes last, since it needs the finished entity.
    SetMinimapPresence(entities, loot.Entity, isVisible, isAlwaysVisible);
    return loot;
}

}
