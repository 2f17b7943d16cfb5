#pragma once

#include "battle/abilities/effects/action_ports.h"
#include "battle/abilities/effects/data_ports.h"
#include "battle/abilities/effects/i_ecs_node.h"

namespace Mechanic::Battle::Impl::Shared::Graph
{

// Chooses an entity for a while. It has one span of time in each effect: a start after that opens a span that nobody
// closes.
class SpecificTargetSelector final : public NodeConfig, public IEcsNode, public ILifecycleNode
{
public:
    ActionInputPort Invoke;
    InterruptInputPort Interrupt;
    DataInputPort<Entity> Target;
    TriggerOutputPort OnInvoke;
    // in seconds
    DataInputPort<float> Duration;
    WhileOutputPort While;
    bool AllowColliderlessTargets = false;

    void OnEnable() override;

    ActionInputPort& GetStartInput() override { return Invoke; }
    void FinishNode(const EffectContext& context) override;
    void InterruptNode(const EffectContext& context) override { FinishNode(context); }
    Entity Spawn(const EffectContext& context) override;
    void TearDown(const EffectContext&) override {}

    static void Describe(Lib::Engine::TypeBuilder<SpecificTargetSelector>& type);
};

}
