#pragma once

#include "battle/abilities/effects/data_ports.h"
#include "battle/abilities/effects/node_part.h"

namespace Mechanic::Battle::Impl::Shared::Graph
{

// Lets a node end by itself.
class ALifecyclePart : public NodePart
{
public:
    void Init(const EffectContext& context, Entity entity) override;
    ECS::Archetype GetComponentTypes() override;

    // in seconds; each run lasts one tick at least
    virtual float GetDuration(const EffectContext& context) = 0;

    static void Describe(Lib::Engine::TypeBuilder<ALifecyclePart>& type);
};

class LifecyclePart final : public ALifecyclePart
{
public:
    DataInputPort<float> Duration = 1;

    float GetDuration(const EffectContext& context) override { return Duration.GetValue(context); }

    static void Describe(Lib::Engine::TypeBuilder<LifecyclePart>& type);
};

}
