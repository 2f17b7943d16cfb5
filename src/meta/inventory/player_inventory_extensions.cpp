#include "meta/inventory/player_inventory_extensions.h"

#include "config/classes/player_class_set_config.h"
#include "config/game_config/game_config.h"
#include "config/items/item_color_config.h"
#include "config/items/items_config.h"

namespace Mechanic::Inventory::Model
{

using namespace Configs;
using Meta::CurrentConfig;

std::optional<MetaInventoryItem> ToMetaItem(const Meta::Models::InventoryItem& item)
{
    auto& items = *CurrentConfig().Items;
    auto* config = items.GetItemConfigByMetaUid(item.ConfigMetaId);
    if (!config)
        return std::nullopt;

    MetaInventoryItem converted(item.Id, *config, false);
    converted.Level = item.Level;
    converted.Experience = item.Experience;
    converted.Color = ItemColorConfig::GetColorConfigByMetaUid(item.Color);
    converted.Model = items.GetItemModelConfigByMetaUid(item.Model);
    return converted;
}

std::vector<MetaInventoryItem> ToMetaItems(std::span<const Meta::Models::InventoryItem> items)
{
    std::vector<MetaInventoryItem> converted;
    converted.reserve(items.size());
    for (auto& item : items)
        if (auto known = ToMetaItem(item))
            converted.push_back(*known);
    return converted;
}

std::vector<MetaInventoryPlayerClass> ToMetaPlayerClasses(std::span<const Meta::Models::InventoryPlayerClass> classes)
{
    std::vector<MetaInventoryPlayerClass> converted;
    for (auto& owned : classes)
    {
        auto* config = CurrentConfig().Classes->GetPlayerClassByMetaUid(owned.ConfigMetaId);
        if (!config)
            continue;

        auto& playerClass = converted.emplace_back(owned.Id, *config, false);
        playerClass.Level = owned.Level;
        playerClass.Tokens = owned.Tokens;
    }
    return converted;
}

MetaInventory ToMetaInventory(const Meta::Models::InventoryData& data)
{
    MetaInventory inventory(ToMetaItems(data.Items), ToMetaPlayerClasses(data.Classes));
    for (auto& [id, amount] : data.Colors)
        if (auto* color = ItemColorConfig::GetColorConfigByMetaUid(id))
            inventory.Colors.emplace_back(*color, amount);
    for (auto& id : data.Models)
        if (auto* model = CurrentConfig().Items->GetItemModelConfigByMetaUid(id))
            inventory.Models.emplace_back(*model);
    return inventory;
}

Meta::Calls::RequestBody::EquipmentUpdate FromInventory(const MetaInventory& inventory)
{
    auto idOf = [](auto* entity) { return entity ? std::optional(entity->Id) : std::nullopt; };
    return {
        .Body = idOf(inventory.Items.GetEquipped(ItemSlot::Body)),
        .Head = idOf(inventory.Items.GetEquipped(ItemSlot::Head)),
        .Legs = idOf(inventory.Items.GetEquipped(ItemSlot::Legs)),
        .Class = idOf(inventory.Classes.Equipped()),
    };
}

}
