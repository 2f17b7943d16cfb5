/*
 * Runs the outputs of a node on one chosen target. Spawn makes an entity that begins disabled and
 * carries the timer; Invoke requests its activation, checks the target, fires OnInvoke and starts
 * While; FinishNode disables the entity again and ends While. The Disabled component is the state
 * they share: it tells whether the node is running.
 */
#include "battle/abilities/nodes/targets/specific_target_selector.h"

#include "battle/abilities/effects/graph_node_reference.h"
#include "battle/abilities/effects/lifecycle_node.h"
#include "battle/abilities/effects/specific_target_part.h"
#include "battle/foundation/components/lifecycle_components.h"
#include "battle/foundation/lifetime/reference_counter.h"
#include "engine/ecs/entity_manager.h"
#include "engine/loop/clock.h"

namespace Mechanic::Battle::Impl::Shared::Graph
{

using Component::Effect::GraphNodeReference;
using Component::Lifecycle::DeactivationTimer;
using Component::RefCounting::SmartReference;

void SpecificTargetSelector::OnEnable()
{
    NodeConfig::OnEnable();
    Invoke.Bind([this](const EffectContext& context) {
        RequestActivation(context.EntityManager(), GetEntity(context));
        // Read once, so that the check and both outputs get the same target.
        auto target = Target.GetValue(context);
        CheckTarget(context, target, AllowColliderlessTargets);
        OnInvoke.Invoke(context, target);
        While.Start(context, target);
    });
    Interrupt.Bind([this](const EffectContext& context) { InterruptNode(context); });
}

void SpecificTargetSelector::FinishNode(const EffectContext& context)
{
    auto entity = GetEntity(context);
    // The node isn't running: a second call, or one before Invoke, must not end While.
    if (context.EntityManager().Has<ECS::Disabled>(entity))
        return;
    // Comes before While.Finish, so that a call that the outputs lead back here finds the node
    // already stopped.
    context.EntityManager().Add<ECS::Disabled>(entity);
    While.Finish(context, Target.GetValue(context));
}

Entity SpecificTargetSelector::Spawn(const EffectContext& context)
{
    // The timer is built from Duration and the length of a fixed step. Duration is read when the
    // entity is made, not at Invoke.
    DeactivationTimer timer(Duration.GetValue(context), static_cast<float>(Lib::Engine::Clock::FixedStep()));
    auto& entities = context.EntityManager();
    auto entity = entities.CreateEntity(
        ECS::Archetype::Of<ECS::Disabled, GraphNodeReference, SmartReference, DeactivationTimer>());
    // Leads from the entity back to this node and its effect, for code that has only the entity.
    entities.Set(entity, GraphNodeReference(context.EffectComponent.EffectConfig, context.Effect, *this));
    entities.Set(entity, SmartReference{context.Effect});
    entities.Set(entity, timer);
    return entity;
}

void SpecificTargetSelector::Describe(Lib::Engine::TypeBuilder<SpecificTargetSelector>& type)
{
    type.Define<NodeConfig>({
        FIELD(Invoke),
        FIELD(Interrupt),
        FIELD(Target),
        FIELD(OnInvoke),
        FIELD(Duration),
        FIELD(While),
        FIELD(AllowColliderlessTargets),
    });
}

}
