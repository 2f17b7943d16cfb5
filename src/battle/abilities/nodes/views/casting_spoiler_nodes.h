/*
 * Declares nodes that describe the area of an ability through ICastingSpoilerNode. Two of them
 * take the sizes from their own ports, and the universal one borrows them from a connected shape
 * node.
 */
#pragma once

#include "battle/abilities/effects/data_ports.h"
#include "battle/abilities/nodes/views/i_casting_spoiler_node.h"
#include "battle/foundation/components/shape_components.h"

namespace Mechanic::Battle::Impl::Shared::Graph
{

class RectCastingSpoilerNode final : public NodeConfig, public ICastingSpoilerNode
{
public:
    // Starts at 1, so a graph that sets only Height still gets a strip with some width.
    DataInputPort<float> Width = 1;
    DataInputPort<float> Height;

    Configs::ICastingSpoiler GetCastingSpoiler(const EffectContext& context) override;

    static void Describe(Lib::Engine::TypeBuilder<RectCastingSpoilerNode>& type);
};

class RingSegmentCastingSpoilerNode final : public NodeConfig, public ICastingSpoilerNode
{
public:
    // Both radii are handed on as given, so the graph has to keep this one below MaxRadius.
    DataInputPort<float> MinRadius;
    DataInputPort<float> MaxRadius;
    // in degrees
    DataInputPort<float> Angle;

    Configs::ICastingSpoiler GetCastingSpoiler(const EffectContext& context) override;

    static void Describe(Lib::Engine::TypeBuilder<RingSegmentCastingSpoilerNode>& type);
};

// Shows the connected shape in its authored size. Force fields are not shown.
class UniversalCastingSpoilerNode final : public NodeConfig, public ICastingSpoilerNode
{
public:
    // Only the link counts: it leads to the shape node. The value of the port itself is not read.
    DataInputPort<Component::ScalerData::IVfxScalerData> Shape;

    // An IndexError without a connection.
    Configs::ICastingSpoiler GetCastingSpoiler(const EffectContext& context) override;

    static void Describe(Lib::Engine::TypeBuilder<UniversalCastingSpoilerNode>& type);
};

}
