/*
 * Gives the three inventory fields the fixed numeric keys that identify them when the record is
 * described.
 */
#include "battle/foundation/model/battle_inventory_data.h"

#include "engine/describe/type_builder.h"

namespace Mechanic::Battle
{

void BattleInventoryData::Describe(Lib::Engine::TypeBuilder<BattleInventoryData>& type)
{
    type.Define({
        FIELD(EquippedItems, .Key = 0),
        FIELD(Cards, .Key = 1),
        FIELD(Consumables, .Key = 2),
    });
}

}
