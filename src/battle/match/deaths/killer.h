#pragma once

#include "battle/foundation/battle_types.h"
#include "config/forward.h"
#include "engine/ecs/entity_manager.h"

namespace Mechanic::Battle::Impl::Shared
{

// Who is credited with a death: whoever acted on the victim last, or the owner of that summoned or captured actor.
// Entity::Null for nobody. He may be gone by now.
Entity GetKillerEntity(const ECS::EntityManager& entities, Entity victim);

// For an actor that an ability has summoned it is that ability, not the actor's own.
ResourceId<Configs::AbilityConfig> GetKillerAbility(const ECS::EntityManager& entities, Entity victim);

}
