#pragma once

#include "battle/abilities/effects/composite_ecs_node.h"
#include "battle/abilities/effects/lifecycle_part.h"
#include "battle/abilities/nodes/motion/motion_parts.h"
#include "battle/abilities/nodes/motion/throw_parts.h"

// Nodes that move, turn or resize somebody while they run.
namespace Mechanic::Battle::Impl::Shared::Graph
{

// Moves its target straight on, relative to where that looks.
class MoveNode final : public ACompositeEcsNode
{
public:
    LifecyclePart Lifecycle;
    MovePart Move;

    static void Describe(Lib::Engine::TypeBuilder<MoveNode>& type)
    {
        type.Define<ACompositeEcsNode>({FIELD(Lifecycle), FIELD(Move)});
    }
};

// Lets its target sway sideways along a curve.
class MoveLaterallyNode final : public ACompositeEcsNode
{
public:
    LifecyclePart Lifecycle;
    MoveLaterallyPart Move;

    static void Describe(Lib::Engine::TypeBuilder<MoveLaterallyNode>& type)
    {
        type.Define<ACompositeEcsNode>({FIELD(Lifecycle), FIELD(Move)});
    }
};

class MoveToGoalNode final : public ACompositeEcsNode
{
public:
    LifecyclePart Lifecycle;
    MoveToGoalPart MoveToGoal;

    static void Describe(Lib::Engine::TypeBuilder<MoveToGoalNode>& type)
    {
        type.Define<ACompositeEcsNode>({FIELD(Lifecycle), FIELD(MoveToGoal)});
    }
};

// Throws in the time that the distance takes at a given speed. ThrowToGoalNode is given the time.
class RealThrowToGoalNode final : public ACompositeEcsNode
{
public:
    LifecyclePart Lifecycle;
    RealThrowToGoalPart ThrowToGoal;

    static void Describe(Lib::Engine::TypeBuilder<RealThrowToGoalNode>& type)
    {
        type.Define<ACompositeEcsNode>({FIELD(Lifecycle), FIELD(ThrowToGoal)});
    }
};

// A magnet: the nearer, the stronger.
class MoveToClosestActorNode final : public ACompositeEcsNode
{
public:
    LifecyclePart Lifecycle;
    MoveToClosestActorPart MoveToGoal;

    static void Describe(Lib::Engine::TypeBuilder<MoveToClosestActorNode>& type)
    {
        type.Define<ACompositeEcsNode>({FIELD(Lifecycle), FIELD(MoveToGoal)});
    }
};

class RotateToGoalNode final : public ACompositeEcsNode
{
public:
    LifecyclePart Lifecycle;
    RotatePart Rotate;

    static void Describe(Lib::Engine::TypeBuilder<RotateToGoalNode>& type)
    {
        type.Define<ACompositeEcsNode>({FIELD(Lifecycle), FIELD(Rotate)});
    }
};

// of a circle
class AnimateRadiusNode final : public ACompositeEcsNode
{
public:
    LifecyclePart Lifecycle;
    AnimateRadiusPart AnimateRadius;

    static void Describe(Lib::Engine::TypeBuilder<AnimateRadiusNode>& type)
    {
        type.Define<ACompositeEcsNode>({FIELD(Lifecycle), FIELD(AnimateRadius)});
    }
};

// of a ring segment
class AnimateInnerRadiusNode final : public ACompositeEcsNode
{
public:
    LifecyclePart Lifecycle;
    AnimateInnerRadiusPart AnimateRadius;

    static void Describe(Lib::Engine::TypeBuilder<AnimateInnerRadiusNode>& type)
    {
        type.Define<ACompositeEcsNode>({FIELD(Lifecycle), FIELD(AnimateRadius)});
    }
};

// of a ring segment
class AnimateOuterRadiusNode final : public ACompositeEcsNode
{
public:
    LifecyclePart Lifecycle;
    AnimateOuterRadiusPart AnimateRadius;

    static void Describe(Lib::Engine::TypeBuilder<AnimateOuterRadiusNode>& type)
    {
        type.Define<ACompositeEcsNode>({FIELD(Lifecycle), FIELD(AnimateRadius)});
    }
};

}
