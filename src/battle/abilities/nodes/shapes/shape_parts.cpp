/*
 * Writes the area of a node's entity into its components. Init reads the size ports anew and sets
 * the whole record, so no size of an earlier run is left. GetComponentTypes names the same
 * components that Init sets, and the two must be kept in step. The force field writes the same
 * RingSegmentShapeData as a plain ring segment, plus one more component about projectiles.
 */
#include "battle/abilities/nodes/shapes/shape_parts.h"

#include "battle/foundation/components/casting_components.h"
#include "battle/foundation/components/shape_components.h"
#include "engine/ecs/entity_manager.h"

namespace Mechanic::Battle::Impl::Shared::Graph
{

using Component::Collider::InterruptProjectileData;
using Component::ShapeData::RectShapeData;
using Component::ShapeData::RingSegmentShapeData;

void RectShapePart::Init(const EffectContext& context, Entity entity)
{
    context.EntityManager().Set(entity, RectShapeData{Width.GetValue(context), Height.GetValue(context), TriggeredBy});
}

ECS::Archetype RectShapePart::GetComponentTypes() { return ECS::Archetype::Of<RectShapeData>(); }

void RectShapePart::Describe(Lib::Engine::TypeBuilder<RectShapePart>& type)
{
    // TriggeredBy also has the name EffectCollisionType here, as in RingSegmentShapePart but not
    // in ForceFieldShapePart.
    type.Define<NodePart>({
        FIELD(Width),
        FIELD(Height),
        FIELD(TriggeredBy, .Former = "EffectCollisionType"),
    });
}

void RingSegmentShapePart::Init(const EffectContext& context, Entity entity)
{
    // TriggeredBy goes first here, while RectShapeData takes it last. The angle is stored in
    // degrees, as the port gives it.
    context.EntityManager().Set(entity,
                                RingSegmentShapeData{TriggeredBy, AngleDegrees.GetValue(context),
                                                     InnerRadius.GetValue(context), OuterRadius.GetValue(context)});
}

ECS::Archetype RingSegmentShapePart::GetComponentTypes() { return ECS::Archetype::Of<RingSegmentShapeData>(); }

void RingSegmentShapePart::Describe(Lib::Engine::TypeBuilder<RingSegmentShapePart>& type)
{
    type.Define<NodePart>({
        FIELD(AngleDegrees, .Tooltip = "Angle in degrees"),
        FIELD(InnerRadius),
        FIELD(OuterRadius),
        FIELD(TriggeredBy, .Former = "EffectCollisionType"),
    });
}

// The defaults give a closed ring 0.5 thick: 360 degrees, from radius 1.5 to 2.
void ForceFieldShapePart::Init(const EffectContext& context, Entity entity)
{
    auto& entities = context.EntityManager();
    entities.Set(entity, RingSegmentShapeData{TriggeredBy, AngleDegrees.GetValue(context),
                                              InnerRadius.GetValue(context), OuterRadius.GetValue(context)});
    // The flag is about projectiles of the caster's own side, so the caster is stored with it to
    // tell whose side that is.
    entities.Set(entity, InterruptProjectileData{InterruptOwnerProjectiles, context.EffectComponent.Caster});
}

ECS::Archetype ForceFieldShapePart::GetComponentTypes()
{
    return ECS::Archetype::Of<RingSegmentShapeData, InterruptProjectileData>();
}

void ForceFieldShapePart::Describe(Lib::Engine::TypeBuilder<ForceFieldShapePart>& type)
{
    type.Define<NodePart>({
        FIELD(InterruptOwnerProjectiles),
        FIELD(AngleDegrees, .Tooltip = "Angle in degrees"),
        FIELD(InnerRadius),
        FIELD(OuterRadius),
        FIELD(TriggeredBy),
    });
}

}
