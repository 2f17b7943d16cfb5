/*
 * Makes the component set of a battle actor and fills a new entity with the values of its config.
 * GetArchetype joins what all actors share with what the subclass names; Init writes the shared
 * values and then hands over to the subclass. Both sides must agree: Set is for components the
 * archetype has, Add for tags that hang on a setting.
 */
#include "battle/actors/actor_config.h"

#include "battle/actors/actor_category_spawn_config.h"
#include "battle/foundation/components/actor_components.h"
#include "battle/foundation/factory/minimap_presence.h"
#include "battle/foundation/identity/identity_fabric.h"
#include "battle/foundation/space/space_components.h"
#include "battle/foundation/space/transform_component.h"
#include "config/ab/ab_config.h"
#include "engine/describe/type_builder.h"
#include "engine/ecs/entity_manager.h"
#include "engine/scene/scene_node.h"

namespace Mechanic::Battle::Impl::Shared::Configs::Actor
{

using namespace Component::Actor;
using Component::SleepRadius;

const ECS::Archetype& ActorConfig::GetArchetype() const
{
    // Built at the first call and then kept, so a later change to a field that picks components,
    // such as IsStatic of a monster, no longer reaches it.
    if (!_cachedComponentTypes)
    {
        auto types = ECS::Archetype::Of<Component::Identity, ActorIdComponent, Component::ColliderRadius,
                                        Component::Space::TransformComponent, SleepRadius, ECS::Disabled>();
        types.Add(GetSpecificActorComponentTypes());
        _cachedComponentTypes = types;
    }
    return *_cachedComponentTypes;
}

void ActorConfig::Init(ECS::EntityManager& entities, Component::IdentityFabric& identities, Entity actor,
                       Vector2 position, float rotation) const
{
    InitPresence(entities, identities, actor, position, rotation);
    entities.Set(actor, Component::ColliderRadius{ColliderRadius});
    // Comes after the shared part because a subclass may read it: a monster takes its spawn point
    // from the TransformComponent that InitPresence has set.
    InitSpecificActorComponents(entities, actor);
}

void ActorConfig::InitPresence(ECS::EntityManager& entities, Component::IdentityFabric& identities, Entity actor,
                               Vector2 position, float rotation) const
{
    entities.Set(actor, identities.AllocateIdentity());
    entities.Set(actor, ActorIdComponent{ResourceId<ActorConfig>::GetId(this)});
    entities.Set(actor, Component::Space::TransformComponent(position, rotation));
    // The tag is not in the archetype, so it is added only for those who need it.
    if (IsAlwaysVisibleOnBattleMap)
        entities.Add<TagAlwaysVisibleOnBattleMap>(actor);
    SetMinimapPresence(entities, actor, IsVisibleOnMinimap, IsAlwaysVisibleOnMinimap);
}

void ActorConfig::Describe(Lib::Engine::TypeBuilder<ActorConfig>& type)
{
    type.Define<Lib::Engine::Asset, IABConfig>({
        FIELD(ColliderRadius),
        FIELD(MonsterFamily),
        FIELD(Blueprint),
        FIELD(IsAlwaysVisibleOnBattleMap),
        FIELD(IsVisibleOnMinimap),
        FIELD(MinimapIconBlueprint),
        FIELD(IsAlwaysVisibleOnMinimap),
        FIELD(LootDelay),
        FIELD(CategorySpawnConfig, .Json = "_categorySpawnConfig",
              .Tooltip = "Specific settings for spawning actors. If null, default spawn logic will be used."),
    });
}

}
