/*
 * Carries out the motions on the components of their subject's entity. Those with a destination
 * remember the start value on activation, blend towards the end by the timer's passed fraction,
 * and write the exact end on completion. ProcessMotion therefore relies on OnActivate having run.
 * The lateral and position motions have no end value and instead contribute a velocity in each
 * tick.
 */
#include "battle/foundation/components/motion_components.h"

#include "battle/foundation/components/movement_components.h"
#include "battle/foundation/space/transform_component.h"
#include "config/ab/curve_config.h"
#include "core/math/math_extension.h"
#include "engine/base/checked.h"
#include "engine/describe/type_builder.h"
#include "engine/ecs/entity_manager.h"

#include <algorithm>

namespace Mechanic::Battle::Impl::Shared::Component::Motion
{

using ECS::ISystemEnvironment;
using Lib::Engine::Mathematics::MathExtension;
using Lifecycle::DeactivationTimer;
using ShapeData::CircleShapeData;
using ShapeData::RingSegmentShapeData;
using Shared::Component::Space::TransformComponent;

template <class T>
static T& Of(ISystemEnvironment& env, const Subject& subject)
{
    return env.EntityManager().Get<T>(subject.Entity);
}

static float Between(float start, float end, const DeactivationTimer& lifecycle)
{
    // The clamp matters because a timer may run past its end. With 1 of 4 frames remaining the
    // fraction is 0.75, so going from 2 to 10 gives 8.
    return start + (end - start) * std::clamp(lifecycle.GetPassedFraction(), 0.0f, 1.0f);
}

// The velocity is relative to where the subject looks. Some subjects stand for good.
static void Push(ISystemEnvironment& env, const Subject& subject, Vector2 velocity)
{
    auto rotation = Of<TransformComponent>(env, subject).Rotation;
    // Added rather than assigned, so that several motions on one subject combine. Nothing here
    // resets the sum.
    if (auto* external = env.EntityManager().Find<Movement::ExternalVelocity>(subject.Entity))
        external->Value += MathExtension::Rotate(velocity, rotation);
}

template <class TShape, float TShape::* Radius>
void RadiusMotion<TShape, Radius>::OnActivate(ISystemEnvironment& env, const Subject& subject)
{
    Start = Of<TShape>(env, subject).*Radius;
}

template <class TShape, float TShape::* Radius>
void RadiusMotion<TShape, Radius>::ProcessMotion(ISystemEnvironment& env, float, const Subject& subject,
                                                 const DeactivationTimer& lifecycle)
{
    Of<TShape>(env, subject).*Radius = Between(Start, Destination, lifecycle);
}

template <class TShape, float TShape::* Radius>
void RadiusMotion<TShape, Radius>::OnComplete(ISystemEnvironment& env, const Subject& subject)
{
    Of<TShape>(env, subject).*Radius = Destination;
}

// The template bodies are visible only in this file, so other files link against these
// instantiations. A motion for another shape or radius needs its own line here.
template struct RadiusMotion<CircleShapeData, &CircleShapeData::Radius>;
template struct RadiusMotion<RingSegmentShapeData, &RingSegmentShapeData::MaxRadius>;
template struct RadiusMotion<RingSegmentShapeData, &RingSegmentShapeData::MinRadius>;

namespace RingSegment
{

void RotateToDestination::OnActivate(ISystemEnvironment& env, const Subject& subject)
{
    _angleStart = Of<TransformComponent>(env, subject).LocalRotation();
}

void RotateToDestination::ProcessMotion(ISystemEnvironment& env, float, const Subject& subject,
                                        const DeactivationTimer& lifecycle)
{
    // The angles are blended as plain numbers, with no wrap at a full turn: from 3 to -3 radians
    // the way leads through 0, not across pi.
    Of<TransformComponent>(env, subject).SetLocalRotation(Between(_angleStart, Destination, lifecycle));
}

void RotateToDestination::OnComplete(ISystemEnvironment& env, const Subject& subject)
{
    Of<TransformComponent>(env, subject).SetLocalRotation(Destination);
}

}

namespace Space
{

LateralMotion::LateralMotion(const Lib::Engine::CurveConfig* motionCurve, float timeScale, float amplitude)
    : _motionCurve(ResourceId<Lib::Engine::CurveConfig>::GetId(motionCurve)),
      TimeScale(timeScale),
      Amplitude(amplitude)
{}

// The motion holds only the curve's id, so the resource is looked up on each call.
const Lib::Engine::Curve& LateralMotion::MotionCurve() const
{
    return Lib::Engine::Deref(_motionCurve.Resource()).Curve();
}

void LateralMotion::ProcessMotion(ISystemEnvironment& env, float frameDuration, const Subject& subject,
                                  const DeactivationTimer& lifecycle)
{
    auto& curve = MotionCurve();
    // The timer counts frames, so this is right only if frameDuration is the step that the timer
    // was built with.
    auto time = lifecycle.GetPassedTime(frameDuration);
    // The curve gives a position, so its change over this tick, divided by the tick's length, is
    // the velocity. If it rises by 0.1 in 0.05 seconds, an amplitude of 2 gives a speed of 4,
    // which covers 0.2 in that tick. frameDuration must not be zero.
    auto way = curve.Evaluate((time + frameDuration) * TimeScale) - curve.Evaluate(time * TimeScale);
    Push(env, subject, {Amplitude * way / frameDuration, 0});
}

void PositionMotion::ProcessMotion(ISystemEnvironment& env, float, const Subject& subject, const DeactivationTimer&)
{
    // The same push in each tick, whatever the timer says, so the distance depends on how many
    // ticks the motion gets.
    Push(env, subject, Velocity);
}

void Describe(Lib::Engine::EnumBuilder<MoveToGoal::Mode>& values)
{
    using enum MoveToGoal::Mode;
    // The modes are listed by hand, so a new one has to be added here as well as to the enum.
    values.Define({VALUE(MoveToPosition), VALUE(TrackGoalPosition), VALUE(MoveInDirection)});
}

}

}
