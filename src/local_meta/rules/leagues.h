#pragma once

#include "config/meta/league_config.h"
#include "local_meta/account.h"
#include "net/meta/protocol/league_api.h"

#include <variant>

// There is a ladder for each class, named by its id, and the overall one.
namespace App::LocalMeta
{

inline constexpr std::string_view OverallLadder = "";

// an empty one where he has never fought
const Ladder& LadderOf(const Account& account, std::string_view name);
// by his highest points
const Configs::LeagueConfig::League& OverallLeagueOf(const Account& account);
// Gives the real change: points don't fall below 0.
std::int32_t AddLeaguePoints(Account& account, std::string_view ladder, std::int32_t points);

std::vector<Models::LeagueInfoResult> ViewLeagues(const Account& account);
Models::LeaderboardUser ViewLeaderboardRow(const Account& account, std::string_view ladder, std::int32_t place);

// A second one is answered like the first.
using LeagueReward = std::variant<Models::LeagueRewardResult, Models::LeagueCrateRewardResult>;
LeagueReward ReceiveLeagueReward(Account& account, const Calls::LeagueRewardRequest& request);

}
