#pragma once

#include "battle/foundation/battle_types.h"

// What entered, stayed in or left an effect's shape. The entities that carry these carry nothing else and
// end with the tick.
namespace Mechanic::Battle::Events::Payload
{

struct OnEnterCollisionEvent
{
    Entity Target;
    Entity Shape;
};

struct OnExitCollisionEvent
{
    Entity Target;
    Entity Shape;
};

struct OnStayCollisionEvent
{
    Entity Target;
    Entity Shape;
};

struct OneShotCollisionEvent
{
    Entity Target;
    Entity Shape;
};

}
