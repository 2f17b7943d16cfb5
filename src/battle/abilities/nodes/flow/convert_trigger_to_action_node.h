#pragma once

#include "battle/abilities/effects/action_ports.h"
#include "battle/abilities/effects/entity_ports.h"
#include "battle/abilities/effects/i_ecs_node.h"
#include "battle/foundation/space/transform_component.h"

namespace Mechanic::Battle::Impl::Shared::Graph
{

// Passes on that an effect triggered something for the first time, and remembers whom.
class ConvertTriggerToActionNode final : public NodeConfig, public IEcsNode
{
public:
    // all zero until then
    struct OneTimeTrigger
    {
        bool Triggered;
        Entity Target;
    };

    TriggerInputPort Invoke;
    ActionOutputPort OnFirstTrigger;
    EntityOutputPort Target = Exposes<Component::Space::TransformComponent>;

    void OnEnable() override;

    Entity Spawn(const EffectContext& context) override;
    void TearDown(const EffectContext&) override {}

    static void Describe(Lib::Engine::TypeBuilder<ConvertTriggerToActionNode>& type);

private:
    void Trigger(const EffectContext& context, Entity target) const;
};

}
