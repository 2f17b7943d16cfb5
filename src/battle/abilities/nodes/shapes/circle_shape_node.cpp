/*
 * Gives a node's entity a circular area and tells visual effects its size, present and to come.
 * CircleShapePart writes CircleShapeData in Init, and the ScalerData output reads it back through
 * GetShape, so the output gives the size of this run only after Init.
 */
#include "battle/abilities/nodes/shapes/circle_shape_node.h"

#include "battle/abilities/nodes/motion/motion_nodes.h"

#include <ranges>

namespace Mechanic::Battle::Impl::Shared::Graph
{

using Component::ScalerData::CircleVfxScalerData;
using Component::ShapeData::CircleShapeData;

void CircleShapePart::Init(const EffectContext& context, Entity entity)
{
    context.EntityManager().Set(entity, CircleShapeData{CircleRadius.GetValue(context), TriggeredBy});
}

ECS::Archetype CircleShapePart::GetComponentTypes() { return ECS::Archetype::Of<CircleShapeData>(); }

void CircleShapePart::Describe(Lib::Engine::TypeBuilder<CircleShapePart>& type)
{
    type.Define<NodePart>({
        FIELD(CircleRadius),
        FIELD(TriggeredBy),
    });
}

void CircleShapeNode::OnEnable()
{
    AShapeNode::OnEnable();
    // The base has bound ScalerData too, so this Bind must come after its OnEnable. A circle of
    // radius 2 that an animation takes to 5 with a Duration of 3 gives 2, 5, 3.
    ScalerData.Bind([this](const EffectContext& context) -> IVfxScalerData {
        // of several animations the last one counts
        for (auto* edge : OnStart.GetEdges() | std::views::reverse)
            if (auto* animation = dynamic_cast<AnimateRadiusNode*>(edge->InputNode))
                return CircleVfxScalerData{GetShape(context).Radius, animation->AnimateRadius.Goal.GetValue(context),
                                           animation->Lifecycle.Duration.GetValue(context)};
        // Without an animation directly on OnStart the circle is taken to keep its present size.
        return GetScalerData(GetShape(context));
    });
}

}
