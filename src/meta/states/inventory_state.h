/*
 * Keeps the player's inventory, shared by pointer, beside his boxes; Inventory can be null.
 */
#pragma once

#include "meta/inventory/meta_inventory.h"

#include <memory>

namespace App::Client::Meta::States
{

struct InventoryState
{
    std::shared_ptr<Mechanic::Inventory::Model::MetaInventory> Inventory; // none before the first answer
    Mechanic::Inventory::Model::Boxes Boxes;
};

}
