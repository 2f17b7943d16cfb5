#pragma once

#include "battle/abilities/effects/effect_context.h"

namespace Mechanic::Battle::Impl::Shared::Graph
{

class ActionInputPort;

// A node that has an entity of its own in every running effect.
class IEcsNode
{
public:
    virtual ~IEcsNode() = default;

    // its place in EffectConfig::EcsNodes, set when the graph is linked
    int NodeId = -1;

    // Makes the entity, when the effect starts.
    virtual Entity Spawn(const EffectContext& context) = 0;

    // Releases what the node holds, when the effect stops. The entities of all nodes are still there.
    virtual void TearDown(const EffectContext& context) = 0;

    // The node's entity in this effect. An error where there is none: before it was made, and in a fake context.
    Entity GetEntity(const EffectContext& context) const { return context.GetNodeInstance(NodeId); }
};

// A node that is started, and ends by itself or is interrupted.
class ILifecycleNode
{
public:
    virtual ~ILifecycleNode() = default;

    virtual ActionInputPort& GetStartInput() = 0;
    virtual void FinishNode(const EffectContext& context) = 0;
    virtual void InterruptNode(const EffectContext& context) = 0;
};

}
