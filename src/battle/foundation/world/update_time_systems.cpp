/*
 * Sets the world's time from the frame loop's clock, with either the fixed step or the frame's
 * delta.
 */
#include "battle/foundation/world/update_time_systems.h"

#include "engine/ecs/world.h"
#include "engine/loop/clock.h"

namespace Mechanic::Battle::Impl::Shared::System
{

void UpdateTimeSystem::OnUpdate()
{
    using Lib::Engine::Clock;
    auto delta = _isFixedDeltaTime ? Clock::FixedStep() : Clock::Delta();
    World().SetTime({.Elapsed = Clock::Now(), .Delta = static_cast<float>(delta)});
}

}
