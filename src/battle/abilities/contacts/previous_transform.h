#pragma once

#include "battle/foundation/battle_types.h"

namespace Mechanic::Battle::Impl::Shared::Component::Collider
{

// Up to where a projectile's way has been looked at.
struct PreviousTransform
{
    Vector2 Position;
};

}
