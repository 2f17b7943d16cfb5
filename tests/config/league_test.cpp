#include "config/meta/league_config.h"

#include <gtest/gtest.h>

#include <limits>

using namespace Mechanic::Battle::Impl::Shared::Configs;

namespace
{

LeagueConfig::Stage StageAt(std::int32_t points)
{
    LeagueConfig::Stage stage;
    stage.MetaUid = std::to_string(points);
    stage.PointsRequired = points;
    return stage;
}

void AddTwoLeagues(LeagueConfig& config)
{
    config.Leagues.resize(2);
    config.Leagues[0].MetaUid = "bronze";
    config.Leagues[0].Stages = {StageAt(0), StageAt(100)};
    config.Leagues[1].MetaUid = "silver";
    config.Leagues[1].Stages = {StageAt(250), StageAt(500)};
}

}

TEST(Leagues, FormALadder)
{
    LeagueConfig config;
    AddTwoLeagues(config);
    struct
    {
        std::int32_t Points;
        const char* Position;
    } cases[] = {
        {-1, "- - - > bronze 0"},           {0, "bronze - 0 > bronze 100"}, {99, "bronze - 0 > bronze 100"},
        {100, "bronze 0 100 > silver 250"}, {600, "silver 250 500 > - -"},
    };
    auto uid = [](auto* part) { return part ? part->MetaUid : "-"; };
    for (auto& c : cases)
    {
        auto at = config.GetPositionInLadder(c.Points);
        EXPECT_EQ(uid(at.CurrentLeague) + " " + uid(at.LastStage) + " " + uid(at.CurrentStage) + " > " +
                      uid(at.NextStageLeague) + " " + uid(at.NextStage),
                  c.Position)
            << c.Points;
    }

    auto state = config.GetLeagueState(50, 120);
    EXPECT_EQ(state.MinPosition, 100);
    EXPECT_EQ(state.MaxPosition, 250);
    EXPECT_EQ(state.CurrentPosition, 120);
    EXPECT_EQ(config.GetLeagueState(50, 600).CurrentPosition, std::numeric_limits<std::int32_t>::max() - 1);
}

TEST(Leagues, GivePointsForPlaces)
{
    LeagueConfig::League league;
    league.RewardPerPlaceIntervals = {{1, 3, 30}, {3, 10, 10}, {50, 70, 1}, {0, 0, 7}, {5, 4, 7}};
    auto table = league.GetRewardsPerPlace();
    struct
    {
        int Place, Points, InTable;
    } cases[] = {{1, 30, 30}, {3, 30, 10}, {4, 10, 10}, {11, 0, 0}, {49, 0, 0}, {60, 1, 1}};
    for (auto& c : cases)
    {
        EXPECT_EQ(league.GetPoints(c.Place), c.Points) << c.Place;
        EXPECT_EQ(table[std::size_t(c.Place - 1)], c.InTable) << c.Place;
    }
}
