#pragma once

#include "battle/foundation/battle_types.h"

namespace Mechanic::Battle::Impl::Shared::Component::Loot
{

struct LootComponent
{
    void Serialize(INetworkStream&) {}
};

struct LootOriginComponent
{};

struct IgnoringLoot
{};

}
