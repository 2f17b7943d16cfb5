#pragma once

#include "battle/abilities/effects/ab_input_port.h"
#include "battle/abilities/effects/action_ports.h"
#include "battle/abilities/effects/composite_ecs_node.h"
#include "battle/abilities/effects/transform_part.h"
#include "battle/actors/summon_actor_config.h"
#include "config/loot/loot_drop_table.h"

namespace Mechanic::Battle::Impl::Shared::Graph
{

// Makes the node's entity a request for an actor. Who answers it tells the part what becomes of the actor.
class ActorSpawnPart final : public NodePart
{
public:
    TriggerOutputPort OnActorSpawned;
    TriggerOutputPort OnActorDead;
    // How long it lives, appears, and has appeared, in seconds. Only times above 0 replace those of its looks.
    DataInputPort<float> Duration;
    DataInputPort<float> StartSpawnDuration;
    DataInputPort<float> EndSpawnDuration = 1;
    DataInputPort<bool> ActorDropsLoot;
    // in place of the actor's own
    ABInputPort<Configs::LootDropTable> ActorDropTable;
    // without one the node can't be started
    ABInputPort<Configs::Actor::ASummonActorConfig> SpawnActorConfig;

    void Init(const EffectContext& context, Entity entity) override;
    ECS::Archetype GetComponentTypes() override;

    static void Describe(Lib::Engine::TypeBuilder<ActorSpawnPart>& type);
};

// Summons an actor for the caster's team.
class ActorSpawnNode final : public ACompositeEcsNode
{
public:
    TransformPart Transform;
    Graph::ActorSpawnPart ActorSpawnPart;
    // Exposes nothing: what the node starts takes its place from further up the chain of starts.
    EntityOutputPort Self;

    void OnEnable() override;

    static void Describe(Lib::Engine::TypeBuilder<ActorSpawnNode>& type);
};

}
