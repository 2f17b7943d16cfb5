#pragma once

#include "battle/foundation/battle_types.h"

namespace Mechanic::Battle::Impl::Shared::Component
{

struct ColliderRadius;

namespace Movement
{

struct ActualVelocity;
struct DesiredVelocity;
struct ExternalVelocity;

}

namespace Space
{

struct TransformComponent;

}

}

namespace Mechanic::Battle::Impl::Shared::System
{

// Any other would stay in the position for good. The first such one is logged.
bool IsFiniteVelocity(Vector2 velocity);

// One step of one fighter, for server and client alike. `dt` in seconds.
void ProcessActualVelocity(Component::Movement::ExternalVelocity& externalVelocity,
                           const Component::Movement::DesiredVelocity& desiredVelocity,
                           Component::Movement::ActualVelocity& actualVelocity,
                           const Component::ColliderRadius& colliderRadius,
                           Component::Space::TransformComponent& transform, float dt);

}
