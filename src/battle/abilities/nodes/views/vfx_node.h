#pragma once

#include "battle/abilities/effects/action_ports.h"
#include "battle/abilities/effects/composite_ecs_node.h"
#include "battle/abilities/effects/entity_ports.h"
#include "battle/abilities/effects/lifecycle_part.h"
#include "battle/abilities/effects/transform_part.h"
#include "battle/foundation/components/shape_components.h"
#include "battle/foundation/components/vfx_attach_place.h"
#include "engine/assets/ref.h"

namespace Mechanic::Battle::Impl::Shared::Graph
{

class VfxPart final : public NodePart
{
public:
    // from everybody but AlwaysVisibleBy; nothing happens without one
    ActionInputPort Hide;
    DataInputPort<Entity> AlwaysVisibleBy;
    // The size that the shape has at the start. None: the size of the template.
    DataInputPort<Component::ScalerData::IVfxScalerData> ScaleWithShape;
    // The speed of the template's particles. It is for those who load particles: battles have none.
    DataInputPort<float> TimeScale = 1;
    bool IsLooping = false;
    // a warning, which would only worry the caster's friends
    bool IsForEnemies = false;
    // without one nothing is shown
    DataInputPort<Configs::FeedbackView*> VfxPreset;
    // where on the actor whom the node follows
    Component::Effect::VfxAttachPlace VfxAttachPlace = Component::Effect::VfxAttachPlace::None;

    void HideFromOthers(const EffectContext& context, Entity entity) const;

    void Init(const EffectContext& context, Entity entity) override;
    ECS::Archetype GetComponentTypes() override;

    static void Describe(Lib::Engine::TypeBuilder<VfxPart>& type);

private:
    // Clients don't know the effect, which is what nodes without another parent follow.
    Component::Effect::FeedbackComponent GetFeedback(const EffectContext& context, Entity entity,
                                                     const Configs::FeedbackView& view) const;
};

// Lets clients show a visual effect while the node runs. Each run is another one to them.
class VfxNode final : public ACompositeEcsNode
{
public:
    TransformPart Transform;
    LifecyclePart Lifecycle;
    VfxPart Vfx;
    EntityOutputPort Self = Exposes<Component::Space::TransformComponent>;

    void OnEnable() override;

    static void Describe(Lib::Engine::TypeBuilder<VfxNode>& type);
};

// Lets clients play a visual effect that ends by itself.
class VfxForDurationNode final : public NodeConfig
{
public:
    ActionInputPort Spawn;
    ComponentInputPort<Component::Space::TransformComponent> Target;
    Lib::Engine::Ref<Configs::VFxForDuration> VfxForDuration;
    Component::Effect::VfxAttachPlace VfxAttachPlace = Component::Effect::VfxAttachPlace::None;

    void OnEnable() override;

    static void Describe(Lib::Engine::TypeBuilder<VfxForDurationNode>& type);
};

}
