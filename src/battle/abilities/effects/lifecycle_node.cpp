/*
 * Starts, finishes and interrupts a node by means of its entity in one effect. Spawn makes the
 * entity disabled; Start asks for its activation, fills it and invokes OnStart. FinishNode and
 * InterruptNode disable it again before they tell the outputs. ECS::Disabled is thus what tells
 * whether a node runs.
 */
#include "battle/abilities/effects/lifecycle_node.h"

#include "battle/abilities/effects/graph_node_reference.h"
#include "battle/foundation/components/lifecycle_components.h"
#include "battle/foundation/lifetime/reference_counter.h"
#include "engine/describe/type_builder.h"
#include "engine/ecs/entity_manager.h"

namespace Mechanic::Battle::Impl::Shared::Graph
{

using Component::Effect::GraphNodeReference;
using Component::RefCounting::SmartReference;

void RequestActivation(ECS::EntityManager& entities, Entity node)
{
    // a request to a running node would stay, and undo an interrupt later
    if (entities.Has<ECS::Disabled>(node))
        entities.Add<Component::Lifecycle::TagActivateRequest>(node);
}

void ALifecycleNode::OnEnable()
{
    NodeConfig::OnEnable();
    Start.Bind([this](const EffectContext& context) {
        if (!CanStart(context))
            return;
        // A start while the node runs asks for nothing here, but still fills the components anew
        // and invokes OnStart.
        RequestActivation(context.EntityManager(), GetEntity(context));
        Activate(context);
        // Comes last, so that whatever it sets off finds the components of the new run.
        OnStart.Invoke(context);
    });
    Interrupt.Bind([this](const EffectContext& context) { InterruptNode(context); });
}

void ALifecycleNode::FinishNode(const EffectContext& context)
{
    // first of all: what hears of the end may interrupt the node
    context.EntityManager().Add<ECS::Disabled>(GetEntity(context));
    OnGracefulDestroy.Invoke(context);
    OnAnyDestroy.Invoke(context);
}

void ALifecycleNode::InterruptNode(const EffectContext& context)
{
    auto entity = GetEntity(context);
    // If OnGracefulDestroy leads back to Interrupt, FinishNode has already disabled the entity, so
    // this returns and OnAnyDestroy is invoked once, not twice.
    if (context.EntityManager().Has<ECS::Disabled>(entity))
        return;
    context.EntityManager().Add<ECS::Disabled>(entity);
    OnAnyDestroy.Invoke(context);
    OnInterruptDestroy.Invoke(context);
}

Entity ALifecycleNode::Spawn(const EffectContext& context)
{
    auto& entities = context.EntityManager();
    auto entity = entities.CreateEntity(GetComponents());
    try
    {
        // Written before the node's own Spawn, which can then rely on both references.
        entities.Set(entity, GraphNodeReference(context.EffectComponent.EffectConfig, context.Effect, *this));
        entities.Set(entity, SmartReference{context.Effect});
        Spawn(context, entity);
    }
    catch (...)
    {
        // no effect knows it yet
        entities.DestroyEntity(entity);
        throw;
    }
    return entity;
}

const ECS::Archetype& ALifecycleNode::GetComponents()
{
    if (!_cachedComponentTypes)
    {
        auto types = GetComponentTypes();
        // With Disabled from the beginning, the first Start passes the test in RequestActivation.
        types.Add(ECS::Archetype::Of<GraphNodeReference, SmartReference, ECS::Disabled>());
        _cachedComponentTypes = types;
    }
    return *_cachedComponentTypes;
}

void ALifecycleNode::Describe(Lib::Engine::TypeBuilder<ALifecycleNode>& type)
{
    type.Define<NodeConfig>({
        FIELD(Start, .Order = -1000),
        FIELD(Interrupt, .Order = -1000),
        FIELD(OnStart, .Order = -500),
        FIELD(OnGracefulDestroy, .Order = -500),
        FIELD(OnInterruptDestroy, .Order = -500),
        FIELD(OnAnyDestroy, .Order = -500),
    });
}

}
