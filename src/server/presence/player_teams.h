#pragma once

#include "server/presence/i_battle_presence.h"

#include <span>

namespace Mechanic::Presence::Impl::Client
{

// Numbers the teams from 0, whatever the meta server has sent: one for each squad, or for each player where there are
// no squads. Answers the capacity of a squad.
std::int32_t PostProcessPlayerTeams(std::span<PlayerData> players);

}
