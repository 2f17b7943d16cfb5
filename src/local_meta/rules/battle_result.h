#pragma once

#include "local_meta/account.h"
#include "net/meta/protocol/battle_api.h"

namespace App::LocalMeta
{

// As whom a player went into a battle.
struct Participation
{
    std::int32_t SquadSize = 1;
    std::string Class; // its id
};

// Books loot points, league points and tasks, and moves his game mode on. Whoever calls it knows the battle, and
// answers a second finish with the first result.
Models::PlayerFinishResult FinishBattle(Account& account, const Participation& participation,
                                        const Calls::BattlePlayerFinishRequest& request);

}
