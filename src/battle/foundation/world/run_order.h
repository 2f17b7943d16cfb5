#pragma once

#include "engine/ecs/system_schedule.h"

#include <vector>

namespace Mechanic::Battle::Impl::Shared
{

// The order of all systems of a battle server's world, for World::SetRunOrder. Battles depend on it, also where no
// system declares it.
std::vector<Lib::Engine::ECS::SystemType> BattleRunOrder();

}
