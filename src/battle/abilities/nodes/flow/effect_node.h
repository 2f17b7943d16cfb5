#pragma once

#include "battle/abilities/effects/action_ports.h"
#include "battle/abilities/effects/entity_ports.h"
#include "battle/foundation/space/transform_component.h"

namespace Mechanic::Battle::Impl::Shared::Graph
{

// Where a graph begins. Each has one.
class EffectNode final : public NodeConfig
{
public:
    // invoked when all nodes have their entities
    ActionOutputPort OnStart;
    EntityOutputPort Effect = Exposes<Component::Space::TransformComponent>;

    // how the whole effect follows its subject
    Component::Space::FollowParentModes FollowParent() const;

    void OnEnable() override;

    static void Describe(Lib::Engine::TypeBuilder<EffectNode>& type);
};

}
