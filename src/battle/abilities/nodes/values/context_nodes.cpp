/*
 * Hands a graph what the running effect carries in its own component: the caster, the aim, the
 * subject, the preparation of the cast and what a sub-effect was started with. Each OnEnable binds
 * outputs to lambdas that capture nothing and read only the context they are given, so the nodes
 * hold no state of any one effect.
 */
#include "battle/abilities/nodes/values/context_nodes.h"

namespace Mechanic::Battle::Impl::Shared::Graph
{

using Lib::Engine::TypeBuilder;

void CasterNode::OnEnable()
{
    NodeConfig::OnEnable();
    CasterCharacter.Bind([](const EffectContext& context) { return context.EffectComponent.Caster; });
}

void AimNode::OnEnable()
{
    NodeConfig::OnEnable();
    AimCharacter.Bind([](const EffectContext& context) { return context.EffectComponent.Aim; });
}

void ContextCharacterNode::OnEnable()
{
    NodeConfig::OnEnable();
    // Of the subject only the entity is handed on.
    ContextCharacter.Bind([](const EffectContext& context) { return context.EffectComponent.Subject.Entity; });
}

void InteractiveCastingNode::OnEnable()
{
    NodeConfig::OnEnable();
    // Handed on as stored, with no clamp, so the range in the tooltip rests on whoever fills in
    // the component.
    Preparation.Bind([](const EffectContext& context) { return context.EffectComponent.Preparation; });
}

void SubEffectParametersNode::OnEnable()
{
    NodeConfig::OnEnable();
    CurrentAngle.Bind([](const EffectContext& context) { return context.EffectComponent.CurrentAngle; });
    // What goes out is the entity that holds the limiter, not a count. Nodes fed from here
    // therefore work on the same holder.
    TriggerHitsLimiter.Bind(
        [](const EffectContext& context) { return context.EffectComponent.TriggerHitsLimiterEntity; });
}

void CasterNode::Describe(TypeBuilder<CasterNode>& type) { type.Define<NodeConfig>({FIELD(CasterCharacter)}); }
void AimNode::Describe(TypeBuilder<AimNode>& type) { type.Define<NodeConfig>({FIELD(AimCharacter)}); }

void ContextCharacterNode::Describe(TypeBuilder<ContextCharacterNode>& type)
{
    type.Define<NodeConfig>({FIELD(ContextCharacter)});
}

void InteractiveCastingNode::Describe(TypeBuilder<InteractiveCastingNode>& type)
{
    type.Define<NodeConfig>({
        FIELD(Preparation, .Tooltip = "Power of ability based on how long player prepared the cast. [0..1]"),
    });
}

void SubEffectParametersNode::Describe(TypeBuilder<SubEffectParametersNode>& type)
{
    type.Define<NodeConfig>({
        FIELD(CurrentAngle),
        FIELD(TriggerHitsLimiter),
    });
}

}
