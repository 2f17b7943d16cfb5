#pragma once

#include "battle/foundation/battle_types.h"

namespace Lib::Engine::ECS
{

class EntityManager;

}

namespace Mechanic::Battle::Impl::Shared
{

// Whether minimaps show an entity, and from any distance. Sets its SleepRadius too: it must be awake where they look
// for it.
void SetMinimapPresence(ECS::EntityManager& entities, Entity entity, bool isVisible, bool isAlwaysVisible);

}
