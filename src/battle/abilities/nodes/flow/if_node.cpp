/*
 * Passes an invocation on to one of two outputs, chosen by a flag that is read at the moment of
 * the call. The ports live in a replaceable implementation, one for plain actions and one for
 * triggers with a target, and the node forwards OnEnable to it. Changing the kind swaps the
 * implementation and then initializes the node again.
 */
#include "battle/abilities/nodes/flow/if_node.h"

#include "engine/base/error.h"
#include "engine/base/format.h"

#include <utility>

namespace Mechanic::Battle::Impl::Shared::Graph
{

using Lib::Engine::TypeBuilder;

namespace
{

constexpr auto INVOKE_TOOLTIP = "Triggering this port causes one of the output ports to be triggered";
constexpr auto TRUE_TOOLTIP = "This port is triggered when Invoke is triggered and Flag is set to True";
constexpr auto FALSE_TOOLTIP = "This port is triggered when Invoke is triggered and Flag is set to False";

std::unique_ptr<IfNode::IfImpl> MakeImpl(IfNode::ImplType type)
{
    switch (type)
    {
    case IfNode::ImplType::Action:
        return std::make_unique<IfNode::ActionIf>();
    case IfNode::ImplType::Trigger:
        return std::make_unique<IfNode::TriggerIf>();
    }
    // Reached only by a value outside the two kinds, such as one cast from a number.
    throw Lib::Engine::OutOfRangeError(Lib::Engine::Format("Unexpected port type {0}", type), "type");
}

}

void IfNode::ActionIf::OnEnable()
{
    Invoke.Bind([this](const EffectContext& context) { (Flag.GetValue(context) ? True : False).Invoke(context); });
}

void IfNode::TriggerIf::OnEnable()
{
    // The target goes on unchanged to whichever output is chosen.
    Invoke.Bind([this](const EffectContext& context, Entity target) {
        (Flag.GetValue(context) ? True : False).Invoke(context, target);
    });
}

void IfNode::OnEnable()
{
    NodeConfig::OnEnable();
    // The implementation binds its own ports, so there must be one before the node is enabled.
    _impl->OnEnable();
}

// The new implementation is made before the exchange, so an unknown type throws while the old one
// is still in place.
void IfNode::SetIfNodeType(ImplType type)
{
    // the graph's wiring leads to the old one until it is linked anew
    auto old = std::exchange(_impl, MakeImpl(type));
    ReInitialize();
}

void IfNode::Describe(TypeBuilder<IfNode>& type)
{
    // The node describes no ports of its own; they are reached through the implementation.
    type.Define<NodeConfig>({
        FIELD(_impl),
    });
}

void IfNode::IfImpl::Describe(TypeBuilder<IfImpl>& type)
{
    type.Define<Lib::NodeGraph::PortContainer>({
        FIELD(Flag, .Order = -1000),
    });
}

void IfNode::ActionIf::Describe(TypeBuilder<ActionIf>& type)
{
    type.Define<IfImpl>({
        FIELD(Invoke, .Tooltip = INVOKE_TOOLTIP),
        FIELD(True, .Tooltip = TRUE_TOOLTIP),
        FIELD(False, .Tooltip = FALSE_TOOLTIP),
    });
}

void IfNode::TriggerIf::Describe(TypeBuilder<TriggerIf>& type)
{
    type.Define<IfImpl>({
        FIELD(Invoke, .Tooltip = INVOKE_TOOLTIP),
        FIELD(True, .Tooltip = TRUE_TOOLTIP),
        FIELD(False, .Tooltip = FALSE_TOOLTIP),
    });
}

}
