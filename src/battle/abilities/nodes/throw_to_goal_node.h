#pragma once

#include "battle/abilities/motion/throw_parts.h"
#include "battle/abilities/nodes/composite_ecs_node.h"
#include "battle/abilities/nodes/lifecycle_part.h"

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
