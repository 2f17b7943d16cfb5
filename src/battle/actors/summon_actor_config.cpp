/*
 * Supplies the one component set that previews of all summonable actors share, whatever their
 * config.
 */
#include "battle/actors/summon_actor_config.h"

#include "battle/foundation/components/actor_components.h"
#include "battle/foundation/identity/identity.h"
#include "battle/foundation/space/space_components.h"
#include "battle/foundation/space/transform_component.h"
#include "engine/describe/type_builder.h"

namespace Mechanic::Battle::Impl::Shared::Configs::Actor
{

const ECS::Archetype& ASummonActorConfig::GetPreviewArchetype()
{
    // Must keep Identity, ActorIdComponent and TransformComponent, as InitPreview sets them
    // through InitPresence. ColliderRadius is missing because only Init sets it.
    static const auto types =
        ECS::Archetype::Of<Component::Identity, Component::Actor::ActorIdComponent, Component::Spawn::TagActorPreview,
                           Component::Space::TransformComponent, Component::SleepRadius, ECS::Disabled>();
    return types;
}

void ASummonActorConfig::Describe(Lib::Engine::TypeBuilder<ASummonActorConfig>& type) { type.Define<ActorConfig>({}); }

}
