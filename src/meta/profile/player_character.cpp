/*
 * Rebuilds a player's items, class and skills from his equipment record, while his name and league
 * points stay as they were.
 */
#include "meta/profile/player_character.h"

#include "config/abilities/card_config.h"
#include "config/classes/player_class_set_config.h"
#include "config/game_config/game_config.h"
#include "meta/inventory/player_inventory_extensions.h"

namespace Mechanic::Profile::Model
{

void PlayerCharacter::FillFromEquipmentData(const Meta::Models::EquipmentData& equipment)
{
    Items.clear();
    // An empty slot still pushes an empty optional, so index 0 stays the head, 1 the body and 2
    // the legs.
    for (auto* item : {&equipment.HeadItem, &equipment.BodyItem, &equipment.LegsItem})
        Items.push_back(item->and_then(Inventory::Model::ToMetaItem));

    Class = Meta::CurrentConfig().Classes->GetPlayerClassByMetaUidOrDefault(
        equipment.Class ? equipment.Class->ConfigMetaId : "");

    Skills.clear();
    for (auto& skill : Lib::Engine::Deref(Class).Skills)
        Skills.push_back(skill.Config());
}

}
