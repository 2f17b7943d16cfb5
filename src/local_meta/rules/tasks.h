#pragma once

#include "config/meta/battle_pass_event_model.h"
#include "local_meta/account.h"
#include "net/meta/protocol/battle_pass_api.h"

#include <span>
#include <typeinfo>

namespace Mechanic::Battle::Impl::Shared::Configs
{

class BattlePassSeasonConfig;

}

// Each slot of the season has one task for each window of time. Progress is stamped with its window, and ends with it.
namespace App::LocalMeta
{

// none between seasons
const Configs::BattlePassSeasonConfig* CurrentSeasonOf(const Account& account);

std::vector<Models::BattlePassViewResult::TaskData> ViewTasks(const Account& account);
// Adds its points to the pass. A second claim changes nothing.
void ClaimTaskPoints(Account& account, std::string_view slot);
// Forgets tasks whose time is over. What he could have claimed still gives its points.
void CloseEndedTasks(Account& account);

// As if all of it had been done. False for a slot without a task.
bool FinishTask(Account& account, std::string_view slot);

// What a battle server has counted. The kinds that are counted here are never taken from it.
void CountReported(Account& account, std::span<const Configs::BattlePassEventModel> events);

void Count(Account& account, const std::type_info& kind, std::int32_t times);
template <class Kind>
void Count(Account& account, std::int32_t times)
{
    Count(account, typeid(Kind), times);
}

}
