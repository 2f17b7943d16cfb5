#pragma once

#include "battle/foundation/battle_types.h"

namespace Lib::Engine
{

class Collider2D;

}

namespace Mechanic::Battle::Impl::Shared::Component::Collider
{

// The twin of an entity in the collision scene. Outlives the entity, until the twin is removed too.
struct EngineColliderStateComponent
{
    Lib::Engine::Collider2D* Twin;

    // what the twin was last given; the radius of force fields only
    Vector2 PreviousPosition;
    float PreviousMaxRadius;
};

}
