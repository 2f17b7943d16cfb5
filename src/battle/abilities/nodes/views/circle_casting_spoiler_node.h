/*
 * Describes the area of an ability as a circle whose radius is read from a port at each call.
 */
#pragma once

#include "battle/abilities/effects/data_ports.h"
#include "battle/abilities/nodes/views/i_casting_spoiler_node.h"

namespace Mechanic::Battle::Impl::Shared::Graph
{

class CircleCastingSpoilerNode final : public NodeConfig, public ICastingSpoilerNode
{
public:
    DataInputPort<float> Radius;

    Configs::ICastingSpoiler GetCastingSpoiler(const EffectContext& context) override
    {
        /* A port value of 3 gives a radius of 3, with no scaling or clamping. */
        return Configs::CastingSpoilerCircle{.Radius = Radius.GetValue(context)};
    }

    static void Describe(Lib::Engine::TypeBuilder<CircleCastingSpoilerNode>& type)
    {
        type.Define<NodeConfig>({FIELD(Radius)});
    }
};

}
