#pragma once

#include "battle/foundation/battle_types.h"
#include "engine/ecs/entity_manager.h"

#include <string>
#include <string_view>

namespace Mechanic::Battle::Impl::Server::Bots
{

// For developers, as "Ranger 17", "Boar 412" or "ShortSword 988"; empty for what has vanished.
std::string GetNamePlayer(const ECS::EntityManager& entities, Entity entity);

// the label, who that is, and the line's end
std::string EntityLine(const ECS::EntityManager& entities, std::string_view label, Entity entity);

}
