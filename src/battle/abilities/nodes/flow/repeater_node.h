#pragma once

#include "battle/abilities/effects/action_ports.h"
#include "battle/abilities/effects/composite_ecs_node.h"
#include "battle/abilities/effects/specific_target_part.h"

namespace Mechanic::Battle::Impl::Shared::Graph
{

class RepeaterPart final : public NodePart
{
public:
    // seconds from one to the next
    DataInputPort<float> FireRate;
    DataInputPort<int> Count;
    TriggerOutputPort OnFire;

    void Fire(const EffectContext& context) const;

    void Init(const EffectContext& context, Entity entity) override;
    void Activate(const EffectContext& context, Entity entity) override;
    ECS::Archetype GetComponentTypes() override;

    static void Describe(Lib::Engine::TypeBuilder<RepeaterPart>& type);
};

// Triggers its target several times.
class RepeaterNode final : public ACompositeEcsNode
{
public:
    Graph::SpecificTargetPart SpecificTargetPart;
    Graph::RepeaterPart RepeaterPart;

    static void Describe(Lib::Engine::TypeBuilder<RepeaterNode>& type);
};

}
