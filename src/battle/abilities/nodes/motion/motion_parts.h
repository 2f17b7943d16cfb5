#pragma once

#include "battle/abilities/effects/ab_input_port.h"
#include "battle/abilities/effects/action_ports.h"
#include "battle/abilities/effects/entity_ports.h"
#include "battle/abilities/effects/node_part.h"
#include "battle/foundation/components/motion_components.h"
#include "battle/foundation/components/shape_components.h"
#include "battle/foundation/space/transform_component.h"
#include "config/ab/curve_config.h"

// What the nodes of motions are made of: each names whom it moves, and writes one motion component.
namespace Mechanic::Battle::Impl::Shared::Graph
{

class MotionPart : public NodePart
{
public:
    // Targets that triggers find are still unknown then, and every run writes anew.
    void Spawn(const EffectContext&, Entity) override {}

    static void Describe(Lib::Engine::TypeBuilder<MotionPart>& type);

protected:
    // Nobody is moved when the target has vanished or has no identity. The subject of an earlier run doesn't stay
    // either.
    template <class TTarget>
    void SetSubject(const EffectContext& context, Entity entity, const ComponentInputPort<TTarget>& target) const
    {
        if (!target.HasSource())
            LogNoTarget(context);
        SetSubject(context, entity, target.GetValue(context).first);
    }

private:
    static void SetSubject(const EffectContext& context, Entity entity, Entity target);
    // a fault of the graph, unlike a target that isn't there any more
    void LogNoTarget(const EffectContext& context) const;
};

// Moving somebody is an attack on him, which he may dodge.
class AttackingMotionPart : public MotionPart
{
public:
    ComponentInputPort<Component::Space::TransformComponent> Target;

    void Activate(const EffectContext& context, Entity entity) override;

    static void Describe(Lib::Engine::TypeBuilder<AttackingMotionPart>& type);

protected:
    void InitSubject(const EffectContext& context, Entity entity) const;
};

class MovePart final : public AttackingMotionPart
{
public:
    DataInputPort<float> Speed;
    // clockwise from where the target looks
    DataInputPort<float> AngleDegrees;

    void Init(const EffectContext& context, Entity entity) override;
    ECS::Archetype GetComponentTypes() override;

    static void Describe(Lib::Engine::TypeBuilder<MovePart>& type);
};

class MoveLaterallyPart final : public AttackingMotionPart
{
public:
    ABInputPort<Lib::Engine::CurveConfig> Curve;
    DataInputPort<float> Amplitude = 1;
    DataInputPort<float> TimeScale = 1;

    void Init(const EffectContext& context, Entity entity) override;
    ECS::Archetype GetComponentTypes() override;

    static void Describe(Lib::Engine::TypeBuilder<MoveLaterallyPart>& type);
};

// Moves the target towards an entity.
class MoveToGoalPart final : public AttackingMotionPart
{
public:
    DataInputPort<float> Speed;
    ComponentInputPort<Component::Space::TransformComponent> Goal;
    DataInputPort<Component::Motion::Space::MoveToGoal::Mode> Mode;
    // once, also when the node is started again
    ActionOutputPort OnReachedGoal;

    void Init(const EffectContext& context, Entity entity) override;
    ECS::Archetype GetComponentTypes() override;

    static void Describe(Lib::Engine::TypeBuilder<MoveToGoalPart>& type);
};

// Draws the target to the closest living actor around it.
class MoveToClosestActorPart final : public AttackingMotionPart
{
public:
    // up to a distance of 1
    DataInputPort<float> MaxSpeed = 3;
    DataInputPort<float> Radius;
    DataInputPort<Component::ShapeData::CollisionType> Selector;

    void Init(const EffectContext& context, Entity entity) override;
    ECS::Archetype GetComponentTypes() override;

    static void Describe(Lib::Engine::TypeBuilder<MoveToClosestActorPart>& type);
};

// Brings a number of the target to a goal, from whatever it is when the node starts.
template <class TTarget, class TMotion>
class GoalPart : public MotionPart
{
public:
    ComponentInputPort<TTarget> Target;
    // rotations in degrees
    DataInputPort<float> Goal;

    void Init(const EffectContext& context, Entity entity) override;
    ECS::Archetype GetComponentTypes() override;

    template <class T>
    static void Describe(Lib::Engine::TypeBuilder<T>& type)
    {
        type.template Define<MotionPart>({FIELD(Target), FIELD(Goal)});
    }
};

class RotatePart final
    : public GoalPart<Component::Space::TransformComponent, Component::Motion::RingSegment::RotateToDestination>
{};

class AnimateRadiusPart final
    : public GoalPart<Component::ShapeData::CircleShapeData, Component::Motion::Circle::RadiusToDestination>
{};

class AnimateInnerRadiusPart final
    : public GoalPart<Component::ShapeData::RingSegmentShapeData, Component::Motion::Sector::MinRadiusToDestination>
{};

class AnimateOuterRadiusPart final
    : public GoalPart<Component::ShapeData::RingSegmentShapeData, Component::Motion::Sector::MaxRadiusToDestination>
{};

}
