/*
 * Holds the component sets, starting values and descriptions of effect spawners and the player
 * portal, and the description of the plain static actor. A spawner gets the id of its effect and a
 * team, the portal one component without a value.
 */
#include "battle/actors/static_actor_config.h"

#include "battle/abilities/effects/effect_config.h"
#include "battle/actors/player_portal_config.h"
#include "battle/foundation/components/effect_components.h"
#include "battle/foundation/components/spectation_components.h"
#include "battle/foundation/identity/team_id.h"
#include "engine/describe/type_builder.h"
#include "engine/ecs/entity_manager.h"

namespace Mechanic::Battle::Impl::Shared::Configs::Actor
{

using Component::Effect::StaticEffectSpawner;
using Component::Teams::TeamId;

ECS::Archetype StaticEffectSpawnerConfig::GetSpecificActorComponentTypes() const
{
    return ECS::Archetype::Of<StaticEffectSpawner, TeamId>();
}

void StaticEffectSpawnerConfig::InitSpecificActorComponents(ECS::EntityManager& entities, Entity spawner) const
{
    // Only the id goes to the entity, so whoever runs the effect has to look up its config.
    entities.Set(spawner, StaticEffectSpawner{EffectConfig.Id()});
    entities.Set(spawner, TeamId{-1});
}

ECS::Archetype PlayerPortalConfig::GetSpecificActorComponentTypes() const
{
    // Stays as the new entity has it, since the portal's InitSpecificActorComponents is empty.
    return ECS::Archetype::Of<Component::PlayerPortal::PlayerPortal>();
}

// Has no fields of its own, but still names ActorConfig as its base.
void StaticActorConfig::Describe(Lib::Engine::TypeBuilder<StaticActorConfig>& type) { type.Define<ActorConfig>({}); }
void StaticEffectSpawnerConfig::Describe(Lib::Engine::TypeBuilder<StaticEffectSpawnerConfig>& type)
{
    type.Define<ActorConfig>({FIELD(EffectConfig, .Json = "_effectConfig", .Former = "EffectConfig")});
}
void PlayerPortalConfig::Describe(Lib::Engine::TypeBuilder<PlayerPortalConfig>& type) { type.Define<ActorConfig>({}); }

}
