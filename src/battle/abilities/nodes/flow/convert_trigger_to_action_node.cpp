/*
 * Lets only the first trigger of an effect through, as an action without a target. Whether it
 * happened, and with whom, is kept in a component on the node's entity, so the shared node holds
 * no state of a running effect. Spawn must come before Trigger or a read of Target, as both fetch
 * that component.
 */
#include "battle/abilities/nodes/flow/convert_trigger_to_action_node.h"

#include "battle/abilities/effects/graph_node_reference.h"
#include "engine/ecs/archetype.h"

namespace Mechanic::Battle::Impl::Shared::Graph
{

using Component::Effect::GraphNodeReference;

void ConvertTriggerToActionNode::OnEnable()
{
    NodeConfig::OnEnable();
    Invoke.Bind([this](const EffectContext& context, Entity target) { Trigger(context, target); });
    Target.Bind([this](const EffectContext& context) {
        return context.EntityManager().Get<OneTimeTrigger>(GetEntity(context)).Target;
    });
}

Entity ConvertTriggerToActionNode::Spawn(const EffectContext& context)
{
    // it never runs, so it is never enabled
    auto entity =
        context.EntityManager().CreateEntity(ECS::Archetype::Of<ECS::Disabled, GraphNodeReference, OneTimeTrigger>());
    // Only the reference is set; OneTimeTrigger keeps its zeros, which mean not triggered.
    context.EntityManager().Set(entity,
                                GraphNodeReference(context.EffectComponent.EffectConfig, context.Effect, *this));
    return entity;
}

void ConvertTriggerToActionNode::Trigger(const EffectContext& context, Entity target) const
{
    auto& trigger = context.EntityManager().Get<OneTimeTrigger>(GetEntity(context));
    // Later triggers are dropped, so Target stays the first one.
    if (trigger.Triggered)
        return;
    // before anybody hears of it and triggers again
    trigger = {true, target};
    OnFirstTrigger.Invoke(context);
}

void ConvertTriggerToActionNode::Describe(Lib::Engine::TypeBuilder<ConvertTriggerToActionNode>& type)
{
    type.Define<NodeConfig>({
        FIELD(Invoke),
        FIELD(OnFirstTrigger),
        FIELD(Target),
    });
}

}
