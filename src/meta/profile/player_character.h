#pragma once

#include "battle/foundation/model/character_profile.h"
#include "battle/foundation/model/equipment_data.h"
#include "battle/foundation/model/meta_inventory_item.h"
#include "meta/names.h"

#include <optional>
#include <vector>

namespace Mechanic::Profile::Model
{

// A player as others see him.
struct PlayerCharacter
{
    CharacterProfile Profile = CharacterProfile::Empty();
    std::int32_t LeaguePoints = 0;

    // head, body and legs; none where he wears nothing that this build knows
    std::vector<std::optional<Inventory::Model::MetaInventoryItem>> Items;

    std::vector<Meta::Configs::CardConfig*> Skills;
    const Meta::Configs::PlayerClassConfig* Class = nullptr;

    // with the default class for an unknown one
    void FillFromEquipmentData(const Meta::Models::EquipmentData& equipment);
};

}
