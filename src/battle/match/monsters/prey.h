#pragma once

#include "battle/foundation/battle_types.h"

namespace Lib::Engine::ECS
{

class EntityManager;

}

namespace Mechanic::Battle::Impl::Shared
{

// From a monster to its prey, in full length. Zero when it has none, or the prey has no place.
Vector2 WayToPrey(const ECS::EntityManager& entities, Entity mob);

}
