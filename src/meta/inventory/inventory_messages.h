#pragma once

#include "battle/foundation/model/meta_inventory_item.h"
#include "config/items/item_slot.h"

#include <string>
#include <utility>
#include <vector>

namespace Mechanic::Inventory::Impl::Client::Messages
{

struct RequestInventoryMessage
{};

struct EquipItemMessage
{
    Model::MetaInventoryItem Item;
};

// Only for the figure in the menus; nothing is sent. An empty message takes the item off again.
struct TryOnItemMessage : EquipItemMessage
{
    static constexpr bool IsObjectMessage = true;

    const Inventory::Model::Configs::AItemModelConfigBase* Model = nullptr;
};

// The same for a colour on what is worn.
struct TryOnItemColorMessage
{
    static constexpr bool IsObjectMessage = true;

    const Model::Configs::ItemColorConfig* Color = nullptr;
    Model::Configs::ItemSlot Slot = Model::Configs::ItemSlot::None;
};

struct SelectPlayerClassMessage
{
    std::uint32_t ClassId = 0;
};

struct LevelUpItemMessage
{
    Model::MetaInventoryItem Item;
    std::vector<Model::MetaInventoryItem> Components; // used up
};

struct LevelUpClassMessage
{
    std::uint32_t ClassId = 0;
};

// from the service
struct LevelUpClassSuccessMessage
{
    std::int32_t Fee = 0; // soft currency
    std::string MetaUid;  // of the class
};

struct ChangeItemColorsMessage
{
    std::vector<std::pair<Model::MetaInventoryItem, const Model::Configs::ItemColorConfig*>> Changes;
};

struct ChangeItemModelsMessage
{
    std::vector<std::pair<Model::MetaInventoryItem, const Model::Configs::AItemModelConfigBase*>> Changes;
};

// These are no longer new to the player.
struct InventoryItemViewedMessage
{
    std::vector<std::uint32_t> Items;
};

struct InventoryClassViewedMessage
{
    std::vector<std::uint32_t> Classes;
};

struct InventoryColorViewedMessage
{
    std::vector<const Model::Configs::ItemColorConfig*> Colors;
};

struct InventoryModelViewedMessage
{
    std::vector<const Model::Configs::AItemModelConfigBase*> Models;
};

}
