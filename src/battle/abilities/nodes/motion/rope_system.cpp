/*
 * Applies ropes to their targets by rewriting two velocities, the desired one and the external
 * one, while the owner is left alone. Pull decides for a rope whether it ends, drags its target or
 * reels it in, judging by the distance between the ends. A rope isn't removed here: its timer is
 * set to 0, and the end of the node is left to whatever handles such timers.
 */
#include "battle/abilities/nodes/motion/rope_system.h"

#include "battle/foundation/components/effect_components.h"
#include "battle/foundation/components/life_components.h"
#include "battle/foundation/components/lifecycle_components.h"
#include "battle/foundation/components/movement_components.h"
#include "battle/foundation/space/transform_component.h"
#include "config/game_config/game_config_provider.h"
#include "core/math/vector_extension.h"
#include "engine/loop/clock.h"

#include <algorithm>

namespace Mechanic::Battle::Impl::Shared::System
{

using Component::Effect::RopeComponent;
using Component::Lifecycle::DeactivationTimer;
using Component::Movement::DesiredVelocity;
using Component::Movement::ExternalVelocity;
using Component::Space::TransformComponent;
using Lib::Engine::Mathematics::VectorExtension;

void RopeSystem::OnCreate()
{
    _ropes = MakeQuery().All<RopeComponent, DeactivationTimer>();
    // Read once, so a speed that changes in the config later has no effect on this system.
    _maxPlayerSpeed = Configs::GameConfigProvider::Instance().GetGameConfig().PlayerConfig.Stats.MaxValues.Speed;
}

void RopeSystem::OnUpdate()
{
    _frameDuration = static_cast<float>(Lib::Engine::Clock::FixedStep());
    _ropes.ForEach([&](RopeComponent& rope, DeactivationTimer& timer) { Pull(rope, timer); });
}

void RopeSystem::Pull(const RopeComponent& rope, DeactivationTimer& timer)
{
    auto* owner = EntityManager().Find<TransformComponent>(rope.Owner);
    auto* target = EntityManager().Find<TransformComponent>(rope.Target);
    // A rope that lacks the place of one end does nothing, but its timer isn't touched and it may
    // pull again.
    if (!owner || !target)
        return;

    auto way = owner->Position - target->Position;
    float distance = glm::length(way);
    // This comes before the question whether the target can be pulled, so a rope also snaps on a
    // target that can't. A distance of exactly BreakDistance is already too far.
    if (HasFallen(rope.Owner) || HasFallen(rope.Target) || distance >= rope.BreakDistance)
    {
        timer = DeactivationTimer(0);
        return;
    }

    // what stands still, or goes its own way, can't be pulled
    if (!EntityManager().Has<ExternalVelocity>(rope.Target) || !EntityManager().Has<DesiredVelocity>(rope.Target))
        return;
    // Within a distance of 1 neither happens and the target moves freely. That limit also keeps
    // ReelIn from normalizing a way of length 0.
    if (distance > rope.MaxDistance)
        Drag(rope.Target, way);
    else if (distance > 1)
        ReelIn(rope, way);
}

void RopeSystem::Drag(Entity target, Vector2 wayToOwner)
{
    auto& external = EntityManager().Get<ExternalVelocity>(target).Value;
    auto& desired = EntityManager().Get<DesiredVelocity>(target).Value;
    float distance = glm::length(wayToOwner);
    auto direction = wayToOwner / distance;
    Vector2 sideways(-direction.y, direction.x);
    // Just the movement across the rope is left to the target. What it had along the rope, inwards
    // as well as outwards, is replaced by the drag below.
    desired = VectorExtension::ProjectOnNormalized(desired, sideways);
    // The second limit stops the target at its owner instead of beyond him. With a step of 0.05
    // and a distance of 10 it is 200, so normally the players' top speed decides.
    external = VectorExtension::ProjectOnNormalized(external, sideways) +
               direction * std::min(_maxPlayerSpeed, distance / _frameDuration);
}

void RopeSystem::ReelIn(const RopeComponent& rope, Vector2 wayToOwner)
{
    auto& external = EntityManager().Get<ExternalVelocity>(rope.Target).Value;
    auto& desired = EntityManager().Get<DesiredVelocity>(rope.Target).Value;
    external += glm::normalize(wayToOwner) * rope.ShrinkSpeed;

    auto velocity = external + desired;
    auto direction = VectorExtension::NormalizedOrZero(velocity);
    float wayOut = 0;
    // Seen from the target, the owner is the centre of a circle with radius MaxDistance, and
    // wayOut is how far the edge lies ahead. With 0.2 left and a step of 0.05, a speed above 4
    // would cross it in this tick.
    bool leaves = VectorExtension::RayCircleIntersection(direction, {0, 0}, wayToOwner, rope.MaxDistance, wayOut) &&
                  glm::length(velocity) > wayOut / _frameDuration;
    if (leaves)
        external = desired = direction * wayOut * 0.5f;
}

bool RopeSystem::HasFallen(Entity entity)
{
    // Unlike in MoveToGoalSystem, being knocked down isn't just a pause: it ends the rope as death
    // does.
    return EntityManager().Has<Component::Stats::TagDead>(entity) ||
           EntityManager().Has<Component::Stats::TagKnockedDown>(entity);
}

}
