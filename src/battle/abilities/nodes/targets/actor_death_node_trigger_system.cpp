/*
 * Passes deaths on to the nodes they concern. Each update goes through the death events, tells the
 * node that summoned the dead actor and finishes the nodes that wait for it, then interrupts nodes
 * whose actor has vanished or is long dead. Nodes are reached from their entities through
 * CallNode, which hands the callback the node and its context.
 */
#include "battle/abilities/nodes/targets/actor_death_node_trigger_system.h"

#include "battle/abilities/effects/effect_system.h"
#include "battle/abilities/effects/node_calls.h"
#include "battle/abilities/nodes/flow/actor_spawn_node.h"
#include "battle/foundation/components/actor_components.h"
#include "battle/foundation/components/life_components.h"
#include "battle/foundation/events/replicated_payloads.h"
#include "engine/base/checked.h"
#include "engine/ecs/world.h"

namespace Mechanic::Battle::Impl::Shared::System
{

using Component::Spawn::ActorDeathReferenceComponent;
using Graph::ACompositeEcsNode;
using Graph::EffectContext;

void ActorDeathNodeTriggerSystem::OnCreate()
{
    _deaths = MakeQuery().All<Events::Payload::DeathEvent>();
    _actorDeathNodes = MakeQuery().All<ActorDeathReferenceComponent>();
    // Looked up once and kept; the effect system must already be in the world when this one is
    // created.
    _effectSystem = &Lib::Engine::Deref(World().FindSystem<EffectSystem>());
}

void ActorDeathNodeTriggerSystem::OnUpdate()
{
    _deaths.ForEach([this](Events::Payload::DeathEvent& death) { HandleDeath(death.Subject); });
    // Runs after the deaths, so that a node whose actor has just died is finished before it could
    // be interrupted.
    ForgetTheLost();
}

void ActorDeathNodeTriggerSystem::HandleDeath(Entity dead)
{
    // The dead actor itself carries the link to the node that summoned it. Without that component
    // there is nobody to tell, and only the waiting nodes are searched.
    if (auto* summoner = EntityManager().Find<Component::Spawn::ActorSpawnReferenceComponent>(dead))
        CallNode(*_effectSystem, *this, summoner->Value, [&](ACompositeEcsNode& node, const EffectContext& context) {
            if (auto* part = node.TryGetNodePart<Graph::ActorSpawnPart>())
                part->OnActorDead.Invoke(context, dead);
        });

    // Several nodes may wait for the same actor, so the search goes on after a match.
    _actorDeathNodes.ForEach([&](Entity node, ActorDeathReferenceComponent& awaited) {
        if (awaited.Subject.Entity == dead)
            CallNode(*_effectSystem, *this, node,
                     [](ACompositeEcsNode& config, const EffectContext& context) { config.FinishNode(context); });
    });
}

// Who vanishes without a death, or has long been dead when a node begins to wait, would keep its effect for ever.
void ActorDeathNodeTriggerSystem::ForgetTheLost()
{
    _actorDeathNodes.ForEach([&](Entity node, ActorDeathReferenceComponent& awaited) {
        auto actor = awaited.Subject.Entity;
        // IsAlive asks whether the entity still exists, not about the actor's health. It comes
        // first, so that TagLongDead is looked up only on an entity that is still there.
        if (!EntityManager().IsAlive(actor) || EntityManager().Has<Component::Stats::TagLongDead>(actor))
            CallNode(*_effectSystem, *this, node,
                     [](ACompositeEcsNode& config, const EffectContext& context) { config.InterruptNode(context); });
    });
}

}
