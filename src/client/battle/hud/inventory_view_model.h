#pragma once

#include "battle/foundation/components/inventory_components.h"
#include "client/battle/facade/battle_inventory_scope.h"
#include "client/battle/hud/a_view_model.h"

#include <cstdint>
#include <vector>

namespace App::Client::Battle::Views
{

// What the own fighter wears, casts and carries. Data is ready when it has cards.
class InventoryViewModel final : public ASceneViewViewModel<State::BattleInventoryState>
{
public:
    using Card = Mechanic::Battle::Impl::Shared::Component::Inventory::Card;
    using EquippedInventoryItem = Mechanic::Battle::Impl::Shared::Component::Inventory::EquippedInventoryItem;
    using WeaponConfig = Mechanic::Battle::Impl::Shared::Configs::WeaponConfig;

    struct Consumable
    {
        // none in an empty slot
        Mechanic::Battle::Impl::Shared::Configs::ConsumableConfig* Config;
        std::uint16_t Count;
    };

    WeaponConfig* ActiveWeaponConfig = nullptr;
    WeaponConfig* InactiveWeaponConfig = nullptr;
    // three skills, then the maneuver; a state without cards leaves it
    std::vector<Card> ActiveSkillsDeck;

    // wings, ring, weapons, head, body, legs
    const std::vector<EquippedInventoryItem>& ItemConfigs() const { return _itemConfigs; }
    // one for each slot
    const std::vector<Consumable>& Consumables() const { return _consumables; }

    void ApplyState(const std::shared_ptr<State::BattleInventoryState>& state) override;

private:
    std::vector<EquippedInventoryItem> _itemConfigs;
    std::vector<Consumable> _consumables;
};

}
