#include "battle/abilities/nodes/motion/motion_parts.h"

#include "battle/abilities/effects/combat_rules.h"
#include "battle/abilities/effects/effect_config.h"
#include "battle/foundation/identity/identity.h"
#include "core/logging/debug_logger.h"
#include "engine/describe/type_builder.h"

#include <glm/trigonometric.hpp>

#include <cmath>
#include <type_traits>

namespace Mechanic::Battle::Impl::Shared::Graph
{

using Component::Identity;
using Component::Subject;
using Component::Effect::EffectReferenceComponent;
using Component::Motion::Circle::RadiusToDestination;
using Component::Motion::RingSegment::RotateToDestination;
using Component::Motion::Sector::MaxRadiusToDestination;
using Component::Motion::Sector::MinRadiusToDestination;
using Component::Motion::Space::LateralMotion;
using Component::Motion::Space::MoveToClosestActor;
using Component::Motion::Space::MoveToGoal;
using Component::Motion::Space::PositionMotion;
using Component::ShapeData::CircleShapeData;
using Component::ShapeData::RingSegmentShapeData;
using Component::Space::TransformComponent;

void MotionPart::SetSubject(const EffectContext& context, Entity entity, Entity target)
{
    auto& entities = context.EntityManager();
    entities.Set(entity, Identity::SubjectOf(entities, target));
}

void MotionPart::LogNoTarget(const EffectContext& context) const
{
    Lib::Engine::Logging::DebugLogger::LogError(Lib::Engine::TypeOf(*this).Name, "null target", &context.EffectConfig);
}

void MotionPart::Describe(Lib::Engine::TypeBuilder<MotionPart>& type) { type.Define<NodePart>({}); }

void AttackingMotionPart::Activate(const EffectContext& context, Entity entity)
{
    Init(context, entity);
    auto target = Target.GetValue(context).first;
    if (target != Entity::Null)
        HandleActorAttacked(context.EntityManager(), context.EffectComponent, target);
}

void AttackingMotionPart::InitSubject(const EffectContext& context, Entity entity) const
{
    auto target = Target.GetValue(context).first;
    if (ShouldDodge(context.EntityManager(), context.EffectComponent.Caster, target))
        context.EntityManager().Set(entity, Subject{Entity::Null, 0});
    else
        SetSubject(context, entity, Target);
}

void AttackingMotionPart::Describe(Lib::Engine::TypeBuilder<AttackingMotionPart>& type)
{
    type.Define<MotionPart>({FIELD(Target)});
}

void MovePart::Init(const EffectContext& context, Entity entity)
{
    InitSubject(context, entity);
    auto speed = Speed.GetValue(context);
    auto angle = glm::radians(AngleDegrees.GetValue(context));
    context.EntityManager().Set(entity, PositionMotion{{}, {speed * std::sin(angle), speed * std::cos(angle)}});
}

ECS::Archetype MovePart::GetComponentTypes() { return ECS::Archetype::Of<Subject, PositionMotion>(); }

void MovePart::Describe(Lib::Engine::TypeBuilder<MovePart>& type)
{
    type.Define<AttackingMotionPart>({FIELD(Speed), FIELD(AngleDegrees)});
}

void MoveLaterallyPart::Init(const EffectContext& context, Entity entity)
{
    InitSubject(context, entity);
    context.EntityManager().Set(
        entity, LateralMotion(Curve.GetValue(context), TimeScale.GetValue(context), Amplitude.GetValue(context)));
}

ECS::Archetype MoveLaterallyPart::GetComponentTypes() { return ECS::Archetype::Of<Subject, LateralMotion>(); }

void MoveLaterallyPart::Describe(Lib::Engine::TypeBuilder<MoveLaterallyPart>& type)
{
    type.Define<AttackingMotionPart>({FIELD(Curve), FIELD(Amplitude), FIELD(TimeScale)});
}

void MoveToGoalPart::Init(const EffectContext& context, Entity entity)
{
    InitSubject(context, entity);
    context.EntityManager().Set(
        entity, MoveToGoal{Goal.GetValue(context).first, Speed.GetValue(context), Mode.GetValue(context)});
}

ECS::Archetype MoveToGoalPart::GetComponentTypes() { return ECS::Archetype::Of<Subject, MoveToGoal>(); }

void MoveToGoalPart::Describe(Lib::Engine::TypeBuilder<MoveToGoalPart>& type)
{
    type.Define<AttackingMotionPart>({FIELD(Speed), FIELD(Goal), FIELD(Mode), FIELD(OnReachedGoal)});
}

void MoveToClosestActorPart::Init(const EffectContext& context, Entity entity)
{
    InitSubject(context, entity);
    auto& entities = context.EntityManager();
    entities.Set(entity,
                 MoveToClosestActor{MaxSpeed.GetValue(context), Radius.GetValue(context), Selector.GetValue(context)});
    entities.Set(entity, EffectReferenceComponent{context.Effect});
}

ECS::Archetype MoveToClosestActorPart::GetComponentTypes()
{
    return ECS::Archetype::Of<Subject, MoveToClosestActor, EffectReferenceComponent>();
}

void MoveToClosestActorPart::Describe(Lib::Engine::TypeBuilder<MoveToClosestActorPart>& type)
{
    type.Define<AttackingMotionPart>({FIELD(MaxSpeed), FIELD(Radius), FIELD(Selector)});
}

template <class TTarget, class TMotion>
void GoalPart<TTarget, TMotion>::Init(const EffectContext& context, Entity entity)
{
    SetSubject(context, entity, Target);
    TMotion motion{};
    motion.Destination = Goal.GetValue(context);
    if constexpr (std::is_same_v<TMotion, RotateToDestination>)
        motion.Destination = glm::radians(motion.Destination);
    context.EntityManager().Set(entity, motion);
}

template <class TTarget, class TMotion>
ECS::Archetype GoalPart<TTarget, TMotion>::GetComponentTypes()
{
    return ECS::Archetype::Of<Subject, TMotion>();
}

template class GoalPart<TransformComponent, RotateToDestination>;
template class GoalPart<CircleShapeData, RadiusToDestination>;
template class GoalPart<RingSegmentShapeData, MinRadiusToDestination>;
template class GoalPart<RingSegmentShapeData, MaxRadiusToDestination>;

}
