/*
 * Writes what an entity needs to hit and to be stopped as a projectile. Init reads the Radius port
 * and the plain settings into ProjectileComponent, then takes the entity's position as its
 * previous one. TransformComponent must therefore already hold the starting place, which is why
 * the part that places the entity has to run before this one.
 */
#include "battle/abilities/nodes/shapes/projectile_part.h"

#include "battle/abilities/contacts/previous_transform.h"
#include "battle/foundation/components/shape_components.h"
#include "battle/foundation/space/transform_component.h"
#include "engine/describe/type_builder.h"
#include "engine/ecs/entity_manager.h"

namespace Mechanic::Battle::Impl::Shared::Graph
{

using Component::Collider::PreviousTransform;
using Component::ShapeData::ProjectileComponent;
using Component::ShapeData::SkipBlockEnumToLayerConverter;
using Component::Space::TransformComponent;

void ProjectilePart::Init(const EffectContext& context, Entity entity)
{
    auto& entities = context.EntityManager();
    // The setting names kinds of obstacles, while the component keeps a layer mask as a 32-bit
    // integer.
    auto stoppedBy = std::int32_t(SkipBlockEnumToLayerConverter::ConvertToLayerMask(Collision));
    entities.Set(entity,
                 ProjectileComponent{Radius.GetValue(context), TriggeredBy, DieOnContact, stoppedBy, CollisionRadius});
    // It moves before anybody looks for contacts: its first step counts too, and no way from where its last run ended.
    entities.Set(entity, PreviousTransform{entities.Get<TransformComponent>(entity).Position});
}

// Names both components that Init sets; whatever else Init comes to set belongs here as well.
ECS::Archetype ProjectilePart::GetComponentTypes()
{
    return ECS::Archetype::Of<ProjectileComponent, PreviousTransform>();
}

void ProjectilePart::Describe(Lib::Engine::TypeBuilder<ProjectilePart>& type)
{
    type.Define<NodePart>({
        FIELD(Radius),
        FIELD(TriggeredBy),
        FIELD(DieOnContact),
        FIELD(Collision),
        FIELD(CollisionRadius),
    });
}

}
