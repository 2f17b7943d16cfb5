/*
 * Events for targets who dodged a contact, outside or inside the shape.
 */
#pragma once

#include "battle/foundation/battle_types.h"

namespace Mechanic::Battle::Events::Payload
{

struct OnEnterDodgedCollisionEvent
{
    Entity Target;
};

struct OnStayDodgedCollisionEvent
{
    Entity Target;
};

}
