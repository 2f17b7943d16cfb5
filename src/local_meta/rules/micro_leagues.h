#pragma once

#include "local_meta/account.h"

// All rivals are bots. The crates go into the inventory.
namespace App::LocalMeta
{

// In a plain one the client simulates the standings, so the server believes it about the crate.
Models::MicroLeagueData ViewMicroLeague(const Account& account);
// While one runs, or its prize may wait, the answer is that one.
Models::MicroLeagueData StartMicroLeague(Account& account, const Calls::MicroLeagueStartRequest& request);
Models::MicroLeagueRewardResult ReceiveMicroLeagueReward(Account& account,
                                                         const Calls::MicroLeagueRewardRequest& request);

// The first view begins the lowest stage.
Models::MicroLeagueDataWithStages ViewStagedMicroLeague(Account& account);
// Answers with the next stage, and with the crate that the last one gave.
Models::MicroLeagueDataWithStages ReceiveStagedMicroLeagueReward(Account& account);
// They count only while the stage runs.
void AddStagedMicroLeaguePoints(Account& account, std::int32_t points);

}
