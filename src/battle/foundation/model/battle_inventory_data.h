#pragma once

#include "battle/foundation/components/inventory_components.h"

#include <optional>
#include <vector>

namespace Mechanic::Battle
{

// What the server tells a player of his own fighter's equipment.
struct BattleInventoryData
{
    Impl::Shared::Component::Inventory::EquippedItems EquippedItems{};
    std::optional<std::vector<Impl::Shared::Component::Inventory::Card>> Cards;
    std::optional<std::vector<Impl::Shared::Component::Inventory::ConsumableSlot>> Consumables;

    static void Describe(Lib::Engine::TypeBuilder<BattleInventoryData>& type);
};

}
