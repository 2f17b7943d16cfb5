#pragma once

#include "battle/foundation/battle_types.h"

#include <optional>

namespace Lib::Engine::ECS
{

class EntityManager;

}

namespace Mechanic::Battle::Impl::Shared
{

// From the fighter to where the target begins. None for what has no place or no size, as somebody who is gone.
std::optional<float> DistanceToEdge(const ECS::EntityManager& entities, Entity fighter, Entity target);

// than the caster's primary target, or there is none of those
bool IsSecondaryTargetCloser(const ECS::EntityManager& entities, Entity caster, Entity secondary);

}
