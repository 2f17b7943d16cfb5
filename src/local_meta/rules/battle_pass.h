#pragma once

#include "local_meta/account.h"
#include "net/meta/protocol/battle_pass_api.h"

namespace App::LocalMeta
{

// It changes the account once after a new lap: the loot of the last one is reported only once.
Models::BattlePassViewResult ViewBattlePass(Account& account);
// A second one of these is answered like the first.
Models::BattlePassViewResult ClaimTask(Account& account, const Calls::BattlePassClaimTaskRequest& request);
Loot ReceivePassReward(Account& account, const Calls::BattlePassReceiveRewardRequest& request);

// When another lap runs than the account's, gives what he has earned but not taken, and starts afresh.
void EnterCurrentLap(Account& account);

// false when he has it, or no season runs
bool GivePass(Account& account);
// The current stage is the first of them. Gives how many there were left.
std::int32_t GivePassLevels(Account& account, std::int32_t levels);

}
