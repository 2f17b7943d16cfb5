/*
 * Checks the time and lookup rules of the micro league configs on objects built in memory, with no
 * assets loaded. One table moves a competitor's day by a time offset, one maps places to crates,
 * and one asks for the ends of a ladder made of leagues with stages. Each case needs the config to
 * be filled first, since the methods under test read its public fields.
 */
#include "config/meta/crate_config.h"
#include "config/meta/micro_league_config.h"
#include "config/meta/micro_league_with_stages_config.h"
#include "config/scenarios/micro_league_scenario_config.h"

#include <gtest/gtest.h>

using namespace Mechanic::Battle::Impl::Shared::Configs;
using Lib::Engine::TimeSpan;

// The meta server and all players must see the same competitor.
TEST(MicroLeagues, MoveTheDayOfACompetitor)
{
    MicroLeague::ScenarioConfig competitor;
    competitor.StartPlace = 7;
    competitor.Battles = {{TimeSpan(20, 0, 0), 3}, {TimeSpan(6, 30, 0), 9}};
    // Times wrap round midnight and the result is in order of time. With +5 h, 20:00 becomes 1:00
    // and 6:30 becomes 11:30, and day 0 also opens with the StartPlace 7 at 0:00. With -7 h, 6:30
    // becomes 23:30.
    struct
    {
        TimeSpan Offset;
        std::int32_t Day;
        std::vector<MicroLeague::ScenarioConfig::Battle> Battles;
    } cases[] = {
        {TimeSpan(), 1, competitor.Battles},
        {TimeSpan(5, 0, 0), 0, {{TimeSpan(), 7}, {TimeSpan(1, 0, 0), 3}, {TimeSpan(11, 30, 0), 9}}},
        {TimeSpan(-7, 0, 0), 2, {{TimeSpan(13, 0, 0), 3}, {TimeSpan(23, 30, 0), 9}}},
    };
    for (auto& c : cases)
        EXPECT_EQ(competitor.BattlesWithOffset(c.Offset, c.Day), c.Battles) << c.Offset.ToString();
}

TEST(MicroLeagues, RewardPlaces)
{
    CrateConfig gold, silver, bronze;
    MicroLeagueConfig league;
    // Both ends of a range count, so 3 still earns silver and 4 already bronze. Places 0 and 11
    // lie just outside and earn nothing.
    league.Rewards = {{1, 1, &gold}, {2, 3, &silver}, {4, 10, &bronze}};
    struct
    {
        std::int32_t Place;
        CrateConfig* Reward;
    } cases[] = {{0, nullptr}, {1, &gold}, {3, &silver}, {4, &bronze}, {11, nullptr}};
    for (auto& c : cases)
        EXPECT_EQ(league.GetRewardForPlace(c.Place), c.Reward) << c.Place;
}

TEST(MicroLeagues, KnowTheEndsOfTheirStages)
{
    MicroLeagueWithStagesConfig config;
    // Without leagues there is no lowest stage, and asking must not fail.
    EXPECT_FALSE(config.IsLowestStage({"", 1}));

    config.Leagues.resize(2);
    config.Leagues[0].MetaUid = "low";
    config.Leagues[0].DurationSeconds = 86400;
    config.Leagues[0].Stages.resize(3);
    config.Leagues[1].MetaUid = "high";
    config.Leagues[1].DurationSeconds = 43200;
    config.Leagues[1].Stages.resize(2);
    // Stages count from 1. The lowest stage is the first of the first league, the top one the last
    // of the last league, so "low" 3 would be neither, and "high" 3 doesn't exist.
    struct
    {
        const char* League;
        std::int32_t Stage;
        bool IsLowest, IsTop;
    } cases[] = {{"low", 1, true, false},
                 {"low", 2, false, false},
                 {"high", 1, false, false},
                 {"high", 2, false, true},
                 {"high", 3, false, false}};
    for (auto& c : cases)
    {
        EXPECT_EQ(config.IsLowestStage({c.League, c.Stage}), c.IsLowest) << c.League << c.Stage;
        EXPECT_EQ(config.IsTopStage({c.League, c.Stage}), c.IsTop) << c.League << c.Stage;
    }
    // DurationSeconds holds for one stage: 3 * 86400 + 2 * 43200 = 345600 seconds, which is 4
    // days.
    EXPECT_EQ(config.GetDuration(), TimeSpan::FromDays(4));
    EXPECT_EQ(config.GetLeague({"middle", 1}), nullptr);
    // 0 and 4 are the neighbours of the valid stages 1 to 3; they give an empty name instead of an
    // error.
    for (int stage : {0, 4})
        EXPECT_EQ(config.Leagues[0].GetLocalizedStageName({"low", stage}), "");
}
