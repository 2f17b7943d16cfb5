#pragma once

#include "battle/abilities/effects/data_ports.h"
#include "battle/abilities/effects/node_part.h"

namespace Mechanic::Battle::Impl::Shared::Graph
{

// How probable it is that something happens to a target.
class RandomFilterPart final : public NodePart
{
public:
    DataInputPort<float> Probability;
    bool IgnoreMasteryAndResistance = false;

    // What is added to a draw: the caster's mastery makes it luckier, the target's resistance worse.
    float GetModifier(const EffectContext& context, Entity target) const;

    void Init(const EffectContext&, Entity) override {}
    ECS::Archetype GetComponentTypes() override { return {}; }

    static void Describe(Lib::Engine::TypeBuilder<RandomFilterPart>& type);
};

}
