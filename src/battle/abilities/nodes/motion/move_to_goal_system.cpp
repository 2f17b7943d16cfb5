/*
 * Steers subjects by adding to their external velocity, tick by tick. A new motion first gets a
 * state component on its node, which fixes whether it heads for a position or in a direction; the
 * queries for running motions pick it up by that state. Heading for a position also detects the
 * arrival and calls the node's output port through the effect system. A second system here
 * advances the time of thrown objects, independently of their way along the ground.
 */
#include "battle/abilities/nodes/motion/move_to_goal_system.h"

#include "battle/abilities/effects/composite_ecs_node.h"
#include "battle/abilities/effects/effect_system.h"
#include "battle/abilities/effects/graph_node_reference.h"
#include "battle/abilities/effects/node_calls.h"
#include "battle/abilities/nodes/motion/throw_parts.h"
#include "battle/foundation/components/life_components.h"
#include "battle/foundation/components/movement_components.h"
#include "battle/foundation/space/transform_component.h"
#include "core/math/math_extension.h"
#include "engine/base/checked.h"
#include "engine/ecs/world.h"
#include "engine/loop/clock.h"

#include <glm/geometric.hpp>

namespace Mechanic::Battle::Impl::Shared::System
{

using Component::Subject;
using Component::Effect::GraphNodeReference;
using Component::Motion::Space::ThrowToGoal;
using Component::Space::TransformComponent;
using Lib::Engine::Mathematics::MathExtension;

// A unit vector, which is +y at rotation 0. It stands in for the way to a goal that can't be
// found.
static Vector2 Ahead(const TransformComponent& transform) { return MathExtension::Rotate({0, 1}, transform.Rotation); }

void MoveToGoalSystem::OnCreate()
{
    // Having neither state marks a motion as new. Once StartMotion has added one, the node no
    // longer matches, so its start isn't repeated.
    _newMotions = MakeQuery().All<Subject, MoveToGoal>().None<MoveToPositionState, MoveInDirectionState>();
    _positionMotions = MakeQuery().All<Subject, MoveToGoal, MoveToPositionState, GraphNodeReference>();
    _directionMotions = MakeQuery().All<Subject, MoveToGoal, MoveInDirectionState>();
    _effectSystem = &Lib::Engine::Deref(World().FindSystem<EffectSystem>());
}

void MoveToGoalSystem::OnUpdate()
{
    _frameDuration = static_cast<float>(Lib::Engine::Clock::FixedStep());

    _newMotions.ForEach(
        [&](Entity node, Subject& subject, MoveToGoal& motion) { StartMotion(node, subject.Entity, motion); });

    _positionMotions.ForEach([&](Entity node, Subject& subject, MoveToGoal& motion, MoveToPositionState& state) {
        if (CanMove(subject.Entity) && !EntityManager().Has<ECS::Disabled>(subject.Entity))
            MoveToPosition(node, subject.Entity, motion, state);
    });

    _directionMotions.ForEach([&](Subject& subject, MoveToGoal& motion, MoveInDirectionState& state) {
        if (CanMove(subject.Entity))
            Push(subject.Entity, MathExtension::NormalizeOrRandom(state.GoalDirection) * motion.Speed);
    });
}

void MoveToGoalSystem::StartMotion(Entity node, Entity subject, const MoveToGoal& motion)
{
    // it may have vanished, or evaded the node
    auto* place = EntityManager().Find<TransformComponent>(subject);
    // No state is added here, so the node still counts as new and is tried again in the next tick.
    if (!place)
        return;
    if (motion.MoveMode != MoveToGoal::Mode::MoveInDirection)
    {
        EntityManager().Add(node, MoveToPositionState{PositionOf(motion.Goal), false});
        return;
    }
    auto* goal = EntityManager().Find<TransformComponent>(motion.Goal);
    // The direction is taken once. A goal that moves or vanishes later doesn't bend the way any
    // more.
    EntityManager().Add(node, MoveInDirectionState{goal ? goal->Position - place->Position : Ahead(*place)});
}

void MoveToGoalSystem::MoveToPosition(Entity node, Entity subject, const MoveToGoal& motion, MoveToPositionState& state)
{
    // In the other mode that leads here, the position found by StartMotion stays, even when the
    // goal walks away from it.
    if (motion.MoveMode == MoveToGoal::Mode::TrackGoalPosition)
        state.GoalPosition = PositionOf(motion.Goal);

    auto& place = EntityManager().Get<TransformComponent>(subject);
    auto way = EntityManager().IsAlive(motion.Goal) ? state.GoalPosition - place.Position : Ahead(place);
    // Speed is compared with what would cover the rest of the way in this one tick. With a step of
    // 0.05 and 0.4 to go that is 8: a Speed of 10 arrives and is cut to 8 so as not to overshoot,
    // while a Speed of 5 goes on in full.
    bool arrives = motion.Speed > glm::length(way) / _frameDuration;
    Push(subject, arrives ? way / _frameDuration : MathExtension::NormalizeOrRandom(way) * motion.Speed);
    // The push above comes first, so a subject that has arrived is still drawn back when something
    // shoves it off the goal. The flag just keeps the arrival from being reported again.
    if (!arrives || state.HasAlreadyReachedGoal)
        return;
    state.HasAlreadyReachedGoal = true;
    ReportArrival(node);
}

void MoveToGoalSystem::ReportArrival(Entity node)
{
    // Both kinds of nodes move by the same component, so the part found in the config tells whose
    // port to call. A node with neither part reports nothing.
    CallNode(*_effectSystem, *this, node, [](Graph::ACompositeEcsNode& config, const Graph::EffectContext& context) {
        if (auto* move = config.TryGetNodePart<Graph::MoveToGoalPart>())
            move->OnReachedGoal.Invoke(context);
        else if (auto* thrown = config.TryGetNodePart<Graph::RealThrowToGoalPart>())
            thrown->OnReachedGoal.Invoke(context);
    });
}

void MoveToGoalSystem::Push(Entity subject, Vector2 velocity)
{
    // some stand for good
    if (auto* external = EntityManager().Find<Component::Movement::ExternalVelocity>(subject))
        external->Value += velocity;
}

bool MoveToGoalSystem::CanMove(Entity subject)
{
    // Being knocked down merely interrupts a motion: the state stays on the node, and the subject
    // moves on from wherever it is once the tag is gone.
    auto& entities = EntityManager();
    return entities.Has<TransformComponent>(subject) && !entities.Has<Component::Stats::TagDead>(subject) &&
           !entities.Has<Component::Stats::TagKnockedDown>(subject);
}

Vector2 MoveToGoalSystem::PositionOf(Entity goal)
{
    auto* place = EntityManager().Find<TransformComponent>(goal);
    return place ? place->Position : Vector2(0, 0);
}

void UpdateThrowTimeSystem::OnCreate() { _thrown = MakeQuery().All<ThrowToGoal>(); }

void UpdateThrowTimeSystem::OnUpdate()
{
    // Time counts as a share of the flight: a tick of 0.05 s in a flight of 2 s adds 0.025, which
    // makes 1 after 40 ticks. It isn't capped here. TimeOfFlight must not be 0, which AThrowPart
    // ensures by making flights last at least a tick.
    _thrown.ForEach([&](ThrowToGoal& flight) { flight.ParamT += Time().Delta / flight.TimeOfFlight; });
}

}
