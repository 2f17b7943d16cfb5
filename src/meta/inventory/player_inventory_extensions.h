#pragma once

#include "meta/inventory/meta_inventory.h"
#include "meta/names.h"
#include "net/meta/protocol/inventory_api.h"

// Between the meta server's records and the inventory. Whatever this build has no config for is left out.
namespace Mechanic::Inventory::Model
{

std::optional<MetaInventoryItem> ToMetaItem(const Meta::Models::InventoryItem& item);
std::vector<MetaInventoryItem> ToMetaItems(std::span<const Meta::Models::InventoryItem> items);
std::vector<MetaInventoryPlayerClass> ToMetaPlayerClasses(std::span<const Meta::Models::InventoryPlayerClass> classes);
MetaInventory ToMetaInventory(const Meta::Models::InventoryData& data);

Meta::Calls::RequestBody::EquipmentUpdate FromInventory(const MetaInventory& inventory);

}
