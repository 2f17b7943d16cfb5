#pragma once

#include "battle/foundation/components/life_components.h"
#include "battle/foundation/components/lifecycle_components.h"
#include "battle/foundation/identity/subject.h"
#include "battle/foundation/world/system_groups.h"
#include "engine/loop/clock.h"
#include "engine/loop/guard.h"

namespace Mechanic::Battle::Impl::Shared::System
{

// Performs one kind of motion, a T, for the nodes that run. A node of n ticks makes n + 1 steps, and its end value is
// set with the n-th.
template <class T>
class MotionSystem final : public ECS::System
{
public:
    static void Declare(ECS::SystemSchedule& runs) { runs.In<MotionSystemGroup>(); }

protected:
    void OnCreate() override { _motions = MakeQuery().template All<Component::Subject, T, DeactivationTimer>(); }

    void OnUpdate() override
    {
        _frameDuration = static_cast<float>(Lib::Engine::Clock::FixedStep());
        _motions.ForEach([&](Entity node, Component::Subject& subject, T& motion, DeactivationTimer& timer) {
            // the subject may have vanished, or evaded the node
            if (subject.Entity != Entity::Null && EntityManager().IsAlive(subject.Entity))
                Lib::Engine::Guard(this, [&] { Move(node, subject, motion, timer); });
        });
    }

private:
    using DeactivationTimer = Component::Lifecycle::DeactivationTimer;

    void Move(Entity node, const Component::Subject& subject, T& motion, const DeactivationTimer& timer)
    {
        if (EntityManager().template Has<Component::Lifecycle::TagActivated>(node))
            motion.OnActivate(*this, subject);
        if (!EntityManager().template Has<Component::Stats::TagDead>(subject.Entity))
            motion.ProcessMotion(*this, _frameDuration, subject, timer);
        if (timer.RemainingFrames == 1)
            motion.OnComplete(*this, subject);
    }

    float _frameDuration = 0;
    ECS::Query _motions;
};

}
