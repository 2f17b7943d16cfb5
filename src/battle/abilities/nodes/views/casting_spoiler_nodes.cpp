/*
 * Works out the area that is shown for an ability before it is used. The rectangle and ring
 * segment nodes read their own ports, while the universal node follows its link to a shape node
 * and reads the ports of that one. Every call evaluates the ports anew with the given context, and
 * the nodes keep no result.
 */
#include "battle/abilities/nodes/views/casting_spoiler_nodes.h"

#include "battle/abilities/nodes/shapes/circle_shape_node.h"
#include "battle/abilities/nodes/shapes/shape_nodes.h"
#include "engine/base/error.h"
#include "engine/base/format.h"

namespace Mechanic::Battle::Impl::Shared::Graph
{

using namespace Configs;

ICastingSpoiler RectCastingSpoilerNode::GetCastingSpoiler(const EffectContext& context)
{
    return CastingSpoilerBox{.Height = Height.GetValue(context), .Width = Width.GetValue(context)};
}

void RectCastingSpoilerNode::Describe(Lib::Engine::TypeBuilder<RectCastingSpoilerNode>& type)
{
    type.Define<NodeConfig>({
        FIELD(Width),
        FIELD(Height),
    });
}

// Radii of 2 and 5 describe a band 3 wide. The values are passed on without being ordered or
// clamped.
ICastingSpoiler RingSegmentCastingSpoilerNode::GetCastingSpoiler(const EffectContext& context)
{
    return CastingSpoilerRingSegment{.MaxRadius = MaxRadius.GetValue(context),
                                     .MinRadius = MinRadius.GetValue(context),
                                     .Angle = Angle.GetValue(context)};
}

void RingSegmentCastingSpoilerNode::Describe(Lib::Engine::TypeBuilder<RingSegmentCastingSpoilerNode>& type)
{
    type.Define<NodeConfig>({
        FIELD(MinRadius),
        FIELD(MaxRadius),
        FIELD(Angle),
    });
}

ICastingSpoiler UniversalCastingSpoilerNode::GetCastingSpoiler(const EffectContext& context)
{
    // This also guards front() below, which needs at least one edge.
    if (!Shape.IsConnected())
        throw Lib::Engine::IndexError(Lib::Engine::Format("{0} has no shape.", *this));

    // the shape's entity doesn't exist yet, so its ports are asked
    auto* node = Shape.GetEdges().front()->OutputNode;
    // The node at the other end of the first edge decides the form, and its type is tried case by
    // case.
    if (auto* circle = dynamic_cast<CircleShapeNode*>(node))
        return CastingSpoilerCircle{.Radius = circle->Shape.CircleRadius.GetValue(context)};
    // A projectile is shown as a circle of its own radius. Its path plays no part.
    if (auto* projectile = dynamic_cast<ProjectileNode*>(node))
        return CastingSpoilerCircle{.Radius = projectile->Projectile.Radius.GetValue(context)};
    // The outer radius becomes MaxRadius and the inner one MinRadius.
    if (auto* ring = dynamic_cast<RingSegmentShapeNode*>(node))
        return CastingSpoilerRingSegment{.MaxRadius = ring->Shape.OuterRadius.GetValue(context),
                                         .MinRadius = ring->Shape.InnerRadius.GetValue(context),
                                         .Angle = ring->Shape.AngleDegrees.GetValue(context)};
    if (auto* rect = dynamic_cast<RectShapeNode*>(node))
        return CastingSpoilerBox{.Height = rect->Shape.Height.GetValue(context),
                                 .Width = rect->Shape.Width.GetValue(context)};
    // A connected node of any other type is no error and gives an empty spoiler.
    return {};
}

void UniversalCastingSpoilerNode::Describe(Lib::Engine::TypeBuilder<UniversalCastingSpoilerNode>& type)
{
    type.Define<NodeConfig>({FIELD(Shape)});
}

}
