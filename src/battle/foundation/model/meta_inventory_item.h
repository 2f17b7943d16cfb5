#pragma once

#include "config/forward.h"

#include <cstdint>

namespace Mechanic::Inventory::Model
{

// An item of the player's own inventory, outside of battles.
struct MetaInventoryItem
{
    // never none
    const Battle::Impl::Shared::Configs::AWearableMetaItemConfig* Config;
    std::int32_t Level = 1;
    std::int32_t Experience = 0; // inside that level
};

}
