#pragma once

#include "battle/abilities/effects/composite_ecs_node.h"
#include "battle/abilities/effects/transform_part.h"

namespace Mechanic::Battle::Impl::Shared::Graph
{

// A place that others can take as their target or parent. It never runs, so it keeps no effect alive.
class GetPositionNode final : public ACompositeEcsNode
{
public:
    TransformPart Transform;
    EntityOutputPort Self = Exposes<Component::Space::TransformComponent>;

    void OnEnable() override;
    static void Describe(Lib::Engine::TypeBuilder<GetPositionNode>& type);

protected:
    void Activate(const EffectContext& context) override;
};

}
