/*
 * Answers from the config how long a competition lasts, which crate a place earns and which
 * scenario bears a name. Both lookups scan their lists in order, stop at the first match and
 * return null when there is none.
 */
#include "config/meta/micro_league_config.h"

#include "config/ab/ab_config.h"
#include "config/meta/crate_config.h"
#include "config/scenarios/micro_league_scenario_config.h"
#include "engine/base/format.h"
#include "engine/describe/type_builder.h"

#include <algorithm>

namespace Mechanic::Battle::Impl::Shared::Configs
{

std::string MicroLeagueConfig::RewardInterval::ToString() const
{
    return Lib::Engine::Format("From: {0}, To: {1}", From, To);
}

Lib::Engine::TimeSpan MicroLeagueConfig::Duration() const { return Lib::Engine::TimeSpan::FromHours(DurationHours); }

CrateConfig* MicroLeagueConfig::GetRewardForPlace(std::int32_t place) const
{
    // Where intervals overlap, the earlier one wins: with 1 to 1 before 1 to 3, place 1 gets the
    // first crate and place 2 the second. A matching interval without a crate also gives null, and
    // later ones aren't tried.
    auto reward = std::ranges::find_if(Rewards, [&](auto& interval) { return interval.InRange(place); });
    return reward != Rewards.end() ? reward->Crate : nullptr;
}

MicroLeague::ScenarioConfig* MicroLeagueConfig::GetScenarioByName(std::string_view scenarioName) const
{
    // Scenarios comes first, so it wins over an obligatory scenario of the same name. Empty
    // entries are skipped before their name is read.
    for (auto* scenarios : {&Scenarios, &ObligatoryScenarios})
        for (auto* scenario : *scenarios)
            if (scenario && scenario->Name() == scenarioName)
                return scenario;
    return nullptr;
}

void MicroLeagueConfig::RewardInterval::Describe(Lib::Engine::TypeBuilder<RewardInterval>& type)
{
    type.Define({
        FIELD(From),
        FIELD(To),
        FIELD(Crate),
    });
}

void MicroLeagueConfig::Describe(Lib::Engine::TypeBuilder<MicroLeagueConfig>& type)
{
    type.Define<Lib::Engine::Asset, IABConfig>({
        FIELD(DurationHours),
        FIELD(PlayerCount),
        FIELD(Scenarios),
        FIELD(ObligatoryScenarios),
        FIELD(Rewards, .Tooltip = "Reward intervals should be ordered from 1 to max"),
    });
}

}
