/*
 * Prepares a throw when its node starts. Init measures the way from start to goal and lets the
 * derived class make a time and a speed of it. The time shapes the arc, which goes to the vertical
 * target; the speed goes into a MoveToGoal on the node's entity, which MoveToGoalSystem then
 * carries out. One derived class is given the time and works out the speed, the other does the
 * reverse.
 */
#include "battle/abilities/nodes/motion/throw_parts.h"

#include "battle/abilities/effects/effect_config.h"
#include "battle/abilities/effects/lifecycle_part.h"
#include "core/logging/debug_logger.h"
#include "core/math/vector_extension.h"
#include "engine/base/format.h"
#include "engine/loop/clock.h"

#include <algorithm>

namespace Mechanic::Battle::Impl::Shared::Graph
{

using Component::Motion::Space::MoveToGoal;
using Component::Motion::Space::ThrowToGoal;
using Lib::Engine::Logging::DebugLogger;
using Lib::Engine::Mathematics::VectorExtension;

void AThrowPart::Init(const EffectContext& context, Entity entity)
{
    // Both checks come before anything is written, so a node that is set up wrongly leaves neither
    // an arc nor a motion.
    auto* lifecycle = TryGetNodePart<ALifecyclePart>();
    if (!lifecycle)
        return DebugLogger::LogError("No LifecyclePart alongside ParabolaMovePart in a node!");
    if (!ThrowAnimationCurve)
        return DebugLogger::LogError(
            "ThrowToGoal", Lib::Engine::Format("Animation Curve is not set up! {0}", context.EffectConfig.Text()),
            &context.EffectConfig);

    auto [start, startTransform] = Start.GetValue(context);
    auto [goal, goalTransform] = Goal.GetValue(context);
    bool hasWay = start != Entity::Null && goal != Entity::Null;
    float distance = hasWay ? glm::distance(startTransform.Position, goalTransform.Position) : 0;
    // The flight has to be known before the height, which grows with the square of its time. With
    // a G of 9.8, 2 seconds give 9.8 * 4 / 8 = 4.9, and 4 seconds give 19.6.
    auto flight = GetFlight(context, distance, lifecycle->GetDuration(context));

    // half of the flight it rises
    float maxHeight = G.GetValue(context) * flight.Seconds * flight.Seconds / 8;
    auto& entities = context.EntityManager();
    if (auto vertical = VerticalTarget.GetValue(context).first; vertical != Entity::Null)
        entities.Add(vertical, ThrowToGoal{flight.Seconds, maxHeight,
                                           ResourceId<Lib::Engine::CurveConfig>::GetId(ThrowAnimationCurve.Get()), 0});
    SetSubject(context, entity, Target);
    // MoveToPosition aims at where the goal is when the motion starts, so a goal that walks off
    // isn't followed.
    entities.Set(entity, MoveToGoal{goal, flight.Speed, MoveToGoal::Mode::MoveToPosition});
}

// ThrowToGoal is missing here because Init adds it to the vertical target, not to the node's
// entity.
ECS::Archetype AThrowPart::GetComponentTypes() { return ECS::Archetype::Of<Component::Subject, MoveToGoal>(); }

// Keeps the time above 0, as it is divided by both in GetFlight and while the arc advances.
float AThrowPart::AtLeastOneTick(float seconds)
{
    return std::max(static_cast<float>(Lib::Engine::Clock::FixedStep()), seconds);
}

void AThrowPart::Describe(Lib::Engine::TypeBuilder<AThrowPart>& type)
{
    type.Define<MotionPart>({
        FIELD(Target),
        FIELD(VerticalTarget),
        FIELD(Start),
        FIELD(Goal),
        FIELD(MaxDistance),
        FIELD(G),
        FIELD(ThrowAnimationCurve),
    });
}

AThrowPart::Flight ThrowToGoalPart::GetFlight(const EffectContext& context, float distance, float nodeDuration) const
{
    float seconds = AtLeastOneTick(nodeDuration);
    // With a distance of 30, a MaxDistance of 20 and 2 seconds the speed is 10, so the flight ends
    // 10 short of the goal.
    return {seconds, std::min(distance, MaxDistance.GetValue(context)) / seconds};
}

AThrowPart::Flight RealThrowToGoalPart::GetFlight(const EffectContext& context, float distance, float) const
{
    float maxDistance = MaxDistance.GetValue(context);
    // This changes the time but not the speed. With a Speed of 10 and a MaxDistance of 20, a goal
    // 50 away gets an arc of 2 seconds, though the way along the ground takes 5.
    if (distance > maxDistance || VectorExtension::IsApproximatelyZero(distance))
        distance = maxDistance;
    float speed = Speed.GetValue(context);
    // Without a positive speed there is nothing to divide by, and the arc shrinks to a single
    // tick.
    return {AtLeastOneTick(speed > 0 ? distance / speed : 0), speed};
}

}
