#include "battle/match/loot/dropped_item.h"

#include "battle/foundation/components/inventory_components.h"
#include "config/items/item_color_config.h"
#include "config/items/item_model_config.h"
#include "config/items/wearable_item_config.h"

namespace Mechanic::Battle::Impl::Server::Loot
{

DroppedItem DroppedItem::FromEquipmentInventoryItem(const Shared::Component::Inventory::EquippedInventoryItem& item)
{
    return {item.ItemConfig.Resource(), item.Level, item.Model.Resource(), item.Color.Resource()};
}

}
