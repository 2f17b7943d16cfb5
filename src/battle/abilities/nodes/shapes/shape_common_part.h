#pragma once

#include "battle/abilities/effects/action_ports.h"
#include "battle/abilities/effects/node_part.h"

namespace Mechanic::Battle::Impl::Shared::Graph
{

// What all shapes have in common: an identity, and the outputs by which they hit.
class ShapeCommonPart final : public NodePart
{
public:
    bool LimitContactsCount = false;
    // how many entities it can hit
    int MaxContactsCount = 1;
    // at the first contact with a target
    TriggerOutputPort OneShot;
    // again and again while it is in contact
    TriggerOutputPort Dps;
    WhileOutputPort WhileInContact;

    void Spawn(const EffectContext& context, Entity entity) override;
    void Init(const EffectContext& context, Entity entity) override;
    ECS::Archetype GetComponentTypes() override;

    static void Describe(Lib::Engine::TypeBuilder<ShapeCommonPart>& type);
};

}
