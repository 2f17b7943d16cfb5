#pragma once

#include "battle/foundation/battle_types.h"

namespace Lib::Engine::ECS
{

class EntityManager;

}

namespace Mechanic::Battle::Impl::Shared
{

// than the caster's primary target, or there is none of those
bool IsSecondaryTargetCloser(const ECS::EntityManager& entities, Entity caster, Entity secondary);

}
