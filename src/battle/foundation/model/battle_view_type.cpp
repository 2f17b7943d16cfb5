/*
 * Makes the two player types known to the engine's description of enums.
 */
#include "battle/foundation/model/battle_view_type.h"

#include "engine/describe/type_builder.h"

namespace Mechanic::Battle::Model
{

void Describe(Lib::Engine::EnumBuilder<BattleViewType::PlayerType>& values)
{
    values.Define({VALUE(PlayerMale), VALUE(PlayerFemale)});
}

}
