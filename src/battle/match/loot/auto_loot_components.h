#pragma once

#include "battle/foundation/battle_types.h"

namespace Mechanic::Battle::Impl::Server::Component::Loot
{

// On a fighter who is about to pick something up by himself.
struct AutoLootingComponent
{
    Entity AutoLootTimerEntity;
};

// Such a timer also carries the Identity and the LootComponent of its loot. It has no place, so it is neither sent nor
// found as loot.
struct TagTimerAutoLootComponent
{};

}
