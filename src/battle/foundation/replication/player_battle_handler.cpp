/*
 * Numbers handlers in the order of their construction, from 1 on.
 */
#include "battle/foundation/replication/player_battle_handler.h"

namespace Mechanic::Battle
{

namespace
{

std::uint64_t LastNumber = 0;

}

IPlayerBattleHandler::IPlayerBattleHandler() : _number(++LastNumber) {}

}
