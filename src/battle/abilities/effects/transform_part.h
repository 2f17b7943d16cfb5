#pragma once

#include "battle/abilities/effects/entity_ports.h"
#include "battle/abilities/effects/node_part.h"
#include "battle/foundation/space/transform_component.h"

namespace Mechanic::Battle::Impl::Shared::Graph
{

// Places the node's entity beside another one, or else beside the effect.
class TransformPart final : public NodePart
{
public:
    ComponentInputPort<Component::Space::TransformComponent> ParentTransform;
    // in place of LocalRotationDegrees, when it is connected or not 0
    DataInputPort<float> LocalRotationDegreesOverride;
    // in the parent's rotated frame
    Vector2 LocalPosition{0, 0};
    float LocalRotationDegrees = 0;
    Component::Space::FollowParentModes FollowParent = Component::Space::FollowParentModes::PositionAndRotation;

    void Init(const EffectContext& context, Entity entity) override;
    ECS::Archetype GetComponentTypes() override;

    static void Describe(Lib::Engine::TypeBuilder<TransformPart>& type);

private:
    float GetDegrees(const EffectContext& context) const;
};

}
