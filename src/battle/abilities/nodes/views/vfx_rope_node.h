#pragma once

#include "battle/abilities/effects/action_ports.h"
#include "battle/abilities/effects/composite_ecs_node.h"
#include "battle/abilities/effects/entity_ports.h"
#include "battle/abilities/effects/transform_part.h"
#include "battle/foundation/components/vfx_attach_place.h"
#include "engine/assets/ref.h"

namespace Mechanic::Battle::Impl::Shared::Graph
{

class VfxRopePart final : public NodePart
{
public:
    // another target, in place of the first one
    TriggerInputPort ConnectToTarget;
    ComponentInputPort<Component::Space::TransformComponent> Owner;
    ComponentInputPort<Component::Space::TransformComponent> Target;
    // without one nothing is shown, and the node can't be started
    Lib::Engine::Ref<Configs::FeedbackView> Vfx;
    // has no effect: a rope hangs between its two ends
    Component::Effect::VfxAttachPlace VfxAttachPlace = Component::Effect::VfxAttachPlace::None;

    void Connect(const EffectContext& context, Entity rope, Entity target) const;

    void Init(const EffectContext& context, Entity entity) override;
    ECS::Archetype GetComponentTypes() override;

    static void Describe(Lib::Engine::TypeBuilder<VfxRopePart>& type);
};

// Lets clients draw a rope between two actors. It pulls nobody. It has no end of its own, and like every node that runs
// it keeps its effect alive: the graph has to interrupt it.
class VfxRopeNode final : public ACompositeEcsNode
{
public:
    TransformPart Transform;
    VfxRopePart Vfx;
    EntityOutputPort Self = Exposes<Component::Space::TransformComponent>;

    void OnEnable() override;

    static void Describe(Lib::Engine::TypeBuilder<VfxRopeNode>& type);
};

}
