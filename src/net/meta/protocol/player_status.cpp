/*
 * Supplies the texts for the statuses of players and squads. The two tables share words but not
 * numbers: "in_queue" is 25 for a player and 20 for a squad, so convert by name and not by
 * casting.
 */
#include "net/meta/protocol/player_status.h"

#include "engine/describe/type_builder.h"

namespace Mechanic::Friends::Model
{

void Describe(Lib::Engine::EnumBuilder<PlayerStatus>& values)
{
    values.Define({VALUE(Offline, "offline"), VALUE(Ready, "ready"), VALUE(Online, "online"),
                   VALUE(InGroup, "in_group"), VALUE(InQueue, "in_queue"), VALUE(InBattle, "in_battle")});
}

void Describe(Lib::Engine::EnumBuilder<SquadStatus>& values)
{
    values.Define({VALUE(Ready, "ready"), VALUE(NotReady, "not_ready"), VALUE(InQueue, "in_queue")});
}

}
