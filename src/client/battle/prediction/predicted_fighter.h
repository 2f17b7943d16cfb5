#pragma once

#include "client/battle/identities/identity_proxy.h"
#include "engine/ecs/entity_manager.h"

namespace Mechanic::Battle::Impl::Client::System
{

// The server entity of the own fighter, which must exist. Null while he is dead or down, has no view yet, or lacks
// identity or permissions.
Entity FindPredictedFighter(ECS::EntityManager& entities, const IdentityMap& identities);

}
