#pragma once

#include "battle/foundation/battle_types.h"

namespace Lib::Engine::ECS
{

class World;

}

namespace Mechanic::Battle::Impl::Shared
{

class IVisibility;

// After the events, the buckets and the casting. Held casts also need the bots' ExecuteAbilitySystem.
void AddMobSystems(ECS::World& world, IVisibility& visibility, bool isInAttackPreparation);

}
