/*
 * Copies a battle inventory state into the fields the HUD reads, and reports the data as ready
 * only when there are cards.
 */
#include "client/battle/hud/inventory_view_model.h"

#include "config/ab/feature_switcher.h"
#include "config/abilities/consumable_config.h"

namespace App::Client::Battle::Views
{

void InventoryViewModel::ApplyState(const std::shared_ptr<State::BattleInventoryState>& state)
{
    if (!state || !state->BattleInventoryData)
        return;
    auto& data = *state->BattleInventoryData;
    auto& items = data.EquippedItems;

    _itemConfigs = {items.Wings, items.Ring, items.WeaponPrimary};
    // Shifts what follows: head is at index 3 with one weapon slot and at 4 with two.
    if (Shared::ABTesting::FeatureSwitcher::AllowTwoWeaponSlots())
        _itemConfigs.push_back(items.WeaponSecondary);
    _itemConfigs.insert(_itemConfigs.end(), {items.Head, items.Body, items.Legs});

    ActiveWeaponConfig = items.ActiveWeaponConfig();
    InactiveWeaponConfig = items.InactiveWeaponConfig();

    _consumables.clear();
    if (data.Consumables)
        for (auto& slot : *data.Consumables)
            _consumables.push_back({slot.ConfigId.Resource(), slot.Count});

    // Equipment and consumables are already updated here; only the old deck stays and no signal is
    // sent.
    if (!data.Cards || data.Cards->empty())
        return;
    ActiveSkillsDeck = *data.Cards;
    InvokeDataReady();
}

}
