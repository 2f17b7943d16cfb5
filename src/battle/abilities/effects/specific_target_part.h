#pragma once

#include "battle/abilities/effects/data_ports.h"
#include "battle/abilities/effects/node_part.h"

namespace Mechanic::Battle::Impl::Shared::Graph
{

// Logs a target that has no collider. It is taken all the same.
void CheckTarget(const EffectContext& context, Entity target, bool allowColliderless);

// Whom a node acts on.
class SpecificTargetPart final : public NodePart
{
public:
    DataInputPort<Entity> Target;
    bool AllowColliderlessTargets = false;

    Entity GetTarget(const EffectContext& context) const;

    void Init(const EffectContext&, Entity) override {}
    ECS::Archetype GetComponentTypes() override { return {}; }

    static void Describe(Lib::Engine::TypeBuilder<SpecificTargetPart>& type);
};

}
