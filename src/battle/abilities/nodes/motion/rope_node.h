#pragma once

#include "battle/abilities/effects/composite_ecs_node.h"
#include "battle/abilities/effects/entity_ports.h"
#include "battle/foundation/space/transform_component.h"

namespace Mechanic::Battle::Impl::Shared::Graph
{

class RopeNodePart final : public NodePart
{
public:
    // the end that pulls, and the one that is pulled
    ComponentInputPort<Component::Space::TransformComponent> Owner;
    ComponentInputPort<Component::Space::TransformComponent> Target;
    // beyond it the target is dragged as fast as players can be
    DataInputPort<float> MaxDistance;
    // with which it is drawn nearer within that distance
    DataInputPort<float> ShrinkSpeed;
    // seconds
    DataInputPort<float> Duration;
    // at which the rope snaps
    float BreakDistance = 17;

    // the longest rope of which a player at one end still sees the other
    static float GetInterestRadius();

    void Init(const EffectContext& context, Entity entity) override;
    ECS::Archetype GetComponentTypes() override;

    static void Describe(Lib::Engine::TypeBuilder<RopeNodePart>& type);
};

// Ties somebody to its owner until its time is up, it snaps, or one of them falls.
class RopeNode final : public ACompositeEcsNode
{
public:
    RopeNodePart Rope;

    static void Describe(Lib::Engine::TypeBuilder<RopeNode>& type) { type.Define<ACompositeEcsNode>({FIELD(Rope)}); }
};

}
