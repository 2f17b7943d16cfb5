#pragma once

#include "battle/foundation/components/inventory_components.h"
#include "battle/foundation/model/ability_action.h"
#include "config/abilities/ability_type.h"

#include <span>

namespace Mechanic::Battle::Impl::Shared
{

// What one of a player's buttons casts, for server and client alike.
struct ActionAbility
{
    using Cards = std::span<const Component::Inventory::Card>;

    // none for a button that casts nothing
    const Configs::AbilityConfig* Config = nullptr;
    Configs::AbilityType Type = Configs::AbilityType::Attack;
    // of the card; only skills have one
    std::int32_t SlotNum = -1;

    // The weapon is the one in hand, or none.
    static ActionAbility Find(Mechanic::Inventory::Model::AbilityActionEnum action, const Configs::WeaponConfig* weapon,
                              Cards cards);
};

}
