/*
 * An empty tag that marks the timers of the brain's return cooldown.
 */
#pragma once

namespace Mechanic::Battle::Impl::Server::Component::Mob
{

struct TagTimerMobReturnCooldown
{};

}
