#pragma once

#include "meta/inventory/meta_inventory.h"

#include <memory>

namespace Mechanic::Inventory
{

class IInventoryHandler
{
public:
    virtual ~IInventoryHandler() = default;

    // a new one with every answer of the server that changes it, else the same one
    virtual void HandleState(const std::shared_ptr<Model::MetaInventory>& inventory) = 0;
    virtual void HandleBoxes(const Model::Boxes& boxes) = 0;
};

}
