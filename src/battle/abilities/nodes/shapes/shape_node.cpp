/*
 * Turns the data of a shape into the size record for visual effects; AShapeNode picks the overload
 * by its TShapeData.
 */
#include "battle/abilities/nodes/shapes/shape_node.h"

namespace Mechanic::Battle::Impl::Shared::Graph
{

using namespace Component::ScalerData;
using namespace Component::ShapeData;

// Present and goal radius are the same and the duration is 0: a radius of 2 gives 2, 2, 0, a
// circle that doesn't grow.
IVfxScalerData GetScalerData(const CircleShapeData& shape)
{
    return CircleVfxScalerData{shape.Radius, shape.Radius, 0};
}

IVfxScalerData GetScalerData(const RectShapeData& shape) { return RectVfxScalerData{shape.Width, shape.Height}; }

IVfxScalerData GetScalerData(const RingSegmentShapeData& shape)
{
    return RingSegmentVfxScalerData{shape.Angle, shape.MinRadius, shape.MaxRadius};
}

IVfxScalerData GetScalerData(const ProjectileComponent& shape) { return ProjectileVfxScalerData{shape.Radius}; }

}
