/*
 * Creates effect entities, either at once through the entity manager or later through a command
 * buffer. Both ways take their place from PlaceOf and start the timeline at 0. Only the immediate
 * one reads the subject's transform itself and allocates an identity.
 */
#include "battle/foundation/factory/create_effect.h"

#include "battle/foundation/components/lifecycle_components.h"
#include "battle/foundation/components/movement_components.h"
#include "battle/foundation/identity/identity_fabric.h"
#include "engine/ecs/command_buffer.h"

namespace Mechanic::Battle::Impl::Shared
{

using namespace Component;
using Component::Effect::EffectArguments;
using Component::Effect::EffectComponent;
using Component::Lifecycle::TimelineComponent;
using Space::FollowParentModes;
using Space::TransformComponent;

namespace
{

// Without a follow mode the effect gets a transform of its own, made from the subject's; with one
// it becomes a child of the subject entity and follows in that mode.
TransformComponent PlaceOf(const EffectArguments& effect, const TransformComponent& subject)
{
    return effect.InheritTransform == FollowParentModes::Nothing
               ? TransformComponent::CreateCopy(subject)
               : TransformComponent::CreateChild(subject, effect.Subject.Entity, effect.InheritTransform);
}

}

ECS::Archetype GetEffectArchetype()
{
    return ECS::Archetype::Of<EffectComponent, TimelineComponent, ECS::Disabled, TransformComponent, Identity,
                              Movement::ExternalVelocity>();
}

Entity CreateEffect(ECS::EntityManager& entities, IdentityFabric& identities, const EffectArguments& arguments)
{
    // Worked out before CreateEntity. The result is a value, so the reference that Get returned is
    // no longer needed once the component storage changes.
    auto place = PlaceOf(arguments, entities.Get<TransformComponent>(arguments.Subject.Entity));
    auto entity = entities.CreateEntity(GetEffectArchetype());
    entities.Set(entity, EffectComponent(arguments));
    entities.Set(entity, TimelineComponent(0));
    entities.Set(entity, place);
    entities.Set(entity, identities.AllocateIdentity());
    return entity;
}

// The caller brings the subject's transform, as nothing is read from the world here, and an
// archetype that must hold the three components set below.
void CreateEffect(ECS::CommandBuffer& commands, const ECS::Archetype& archetype, const EffectArguments& arguments,
                  const TransformComponent& subjectTransform)
{
    auto entity = commands.CreateEntity(archetype);
    commands.Set(entity, EffectComponent(arguments));
    commands.Set(entity, TimelineComponent(0));
    commands.Set(entity, PlaceOf(arguments, subjectTransform));
}

}
