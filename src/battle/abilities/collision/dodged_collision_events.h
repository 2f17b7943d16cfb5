/*
 * Events for touches that a target dodges, apart from ordinary collisions.
 */
#pragma once

namespace Mechanic::Battle::Events::Payload
{

struct OnEnterDodgedCollisionEvent
{};

struct OnStayDodgedCollisionEvent
{};

}
