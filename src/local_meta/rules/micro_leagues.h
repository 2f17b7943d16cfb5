#pragma once

#include "local_meta/account.h"

// All rivals are bots. The crates go into the inventory.
namespace App::LocalMeta
{

// In a plain one the client simulates the standings, so the server believes it about the crate.
Models::MicroLeagueData ViewMicroLeague(const Account& account);
// While one runs, the answer is that one. Else it takes the old one's place: only the client knows whether a prize
// waits there, and doesn't ask then.
Models::MicroLeagueData StartMicroLeague(Account& account, const Calls::MicroLeagueStartRequest& request);
Models::MicroLeagueRewardResult ReceiveMicroLeagueReward(Account& account,
                                                         const Calls::MicroLeagueRewardRequest& request);

// The first view begins the lowest stage.
Models::MicroLeagueDataWithStages ViewStagedMicroLeague(Account& account);
// Answers with the next stage, and with the crate that the last one gave.
Models::MicroLeagueDataWithStages ReceiveStagedMicroLeagueReward(Account& account);
// They count only while it runs: where a plain one has ended, its start moves along with them.
void AddMicroLeaguePoints(Account& account, std::int32_t points);

}
