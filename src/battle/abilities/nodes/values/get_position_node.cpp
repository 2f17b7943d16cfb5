/*
 * Offers the node's own entity as a place for other nodes: Self looks it up for the context that
 * asks, and Activate takes away its request to be run.
 */
#include "battle/abilities/nodes/values/get_position_node.h"

#include "battle/foundation/components/lifecycle_components.h"

namespace Mechanic::Battle::Impl::Shared::Graph
{

void GetPositionNode::OnEnable()
{
    ACompositeEcsNode::OnEnable();
    Self.Bind([this](const EffectContext& context) { return GetEntity(context); });
}

void GetPositionNode::Activate(const EffectContext& context)
{
    ACompositeEcsNode::Activate(context);
    // Comes after the base's Activate, so that a request present when the base is done doesn't
    // stay.
    context.EntityManager().Remove<Component::Lifecycle::TagActivateRequest>(GetEntity(context));
}

void GetPositionNode::Describe(Lib::Engine::TypeBuilder<GetPositionNode>& type)
{
    type.Define<ACompositeEcsNode>({
        FIELD(Transform),
        FIELD(Self),
    });
}

}
