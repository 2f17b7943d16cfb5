#pragma once

#include "battle/abilities/effects/action_ports.h"
#include "battle/abilities/effects/composite_ecs_node.h"

namespace Mechanic::Battle::Impl::Shared::Graph
{

// Whose death the node waits for.
class TargetActorPart final : public NodePart
{
public:
    // from now on, for whom the effect is on: whoever is triggered doesn't count
    TriggerInputPort ActorSpawn;

    // until then there is nobody
    void Init(const EffectContext&, Entity) override {}
    ECS::Archetype GetComponentTypes() override;

    static void Describe(Lib::Engine::TypeBuilder<TargetActorPart>& type);
};

// Runs until an actor dies. Only a trigger starts it.
class ActorDeathNode final : public ACompositeEcsNode
{
public:
    TargetActorPart ActorPart;

    void OnEnable() override;
    static void Describe(Lib::Engine::TypeBuilder<ActorDeathNode>& type);
};

}
