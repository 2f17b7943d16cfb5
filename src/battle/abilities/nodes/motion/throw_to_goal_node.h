#pragma once

#include "battle/abilities/effects/composite_ecs_node.h"
#include "battle/abilities/effects/lifecycle_part.h"
#include "battle/abilities/nodes/motion/throw_parts.h"

namespace Mechanic::Battle::Impl::Shared::Graph
{

// Throws in a given time. Its twin RealThrowToGoalNode is given the speed.
class ThrowToGoalNode final : public ACompositeEcsNode
{
public:
    LifecyclePart Lifecycle;
    ThrowToGoalPart ThrowToGoal;

    static void Describe(Lib::Engine::TypeBuilder<ThrowToGoalNode>& type)
    {
        type.Define<ACompositeEcsNode>({FIELD(Lifecycle), FIELD(ThrowToGoal)});
    }
};

}
