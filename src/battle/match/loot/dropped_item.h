#pragma once

#include "config/forward.h"

#include <cstdint>

namespace Mechanic::Battle::Impl::Shared::Component::Inventory
{

struct EquippedInventoryItem;

}

namespace Mechanic::Battle::Impl::Server::Loot
{

// An item that was taken off.
struct DroppedItem
{
    Shared::Configs::AWearableItemConfig* ItemConfig = nullptr;
    std::uint16_t Level = 1;
    // none for the item's own
    Shared::Configs::AItemModelConfigBase* Model = nullptr;
    Shared::Configs::ItemColorConfig* Color = nullptr;

    static DroppedItem FromEquipmentInventoryItem(const Shared::Component::Inventory::EquippedInventoryItem& item);
    // at level 1
    static DroppedItem FromItemConfig(Shared::Configs::AWearableItemConfig* config) { return {config}; }
};

}
