#pragma once

#include "battle/abilities/effects/composite_ecs_node.h"
#include "battle/abilities/effects/lifecycle_part.h"

namespace Mechanic::Battle::Impl::Shared::Graph
{

// A delay.
class WaitNode final : public ACompositeEcsNode
{
public:
    LifecyclePart Lifecycle;

    static void Describe(Lib::Engine::TypeBuilder<WaitNode>& type)
    {
        type.Define<ACompositeEcsNode>({FIELD(Lifecycle)});
    }
};

}
