/*
 * Checks two parts of the battle setup: which scenario a mode and league lead to, and how the
 * stages of a death zone are completed from authored values. The scenario test loads a small set
 * of linked assets, since modes and scenarios refer to each other by path. The death zone test
 * fills its config by hand and has to call CompleteStages before it reads the derived values.
 */
#include "config/scenarios/scenario_config.h"

#include "config/scenarios/death_zone_config.h"
#include "config/scenarios/game_mode_config.h"
#include "config/scenarios/scenario_collection_config.h"
#include "tests/support/preload.h"

#include <gtest/gtest.h>

using namespace Mechanic::Battle::Impl::Shared::Configs;

TEST(Scenarios, AreChosenByModeAndLeague)
{
    Preload::AddTypes<>();
    Preload preload({
        {"Modes.asset", R"({ "$type": "ScenarioCollectionConfig", "_defaultMode": "Preloaded/Plain",
            "_modes": ["Preloaded/Plain", "Preloaded/Ranked"] })"},
        {"Plain.asset", R"({ "$type": "GameModeConfig", "MetaId": "default", "MaxPlayers": 1,
            "_defaultScenario": "Preloaded/Meadow", "_scenarios": ["Preloaded/Ice"] })"},
        {"Ranked.asset", R"({ "$type": "GameModeConfig", "MetaId": "ranked", "MaxPlayers": 1,
            "_scenarioDependsOnLeague": true, "_defaultScenario": "Preloaded/Meadow",
            "_scenarios": ["Preloaded/Ice"] })"},
        {"Meadow.asset", R"({ "$type": "Mechanic.Battle.Impl.Shared.Configs.ScenarioConfig" })"},
        {"Ice.asset", R"({ "$type": "Mechanic.Battle.Impl.Shared.Configs.ScenarioConfig", "LeagueMetaUid": "gold" })"},
        {"Other.asset", R"({ "$type": "Mechanic.Battle.Impl.Shared.Configs.ScenarioConfig" })"},
    });
    auto& modes = *Preload::Resources().FindAtPath<ScenarioCollectionConfig>("Modes");

    // Only "ranked" looks at the league, and a league without a scenario of its own falls back to
    // Meadow. The plain mode lists Ice as well but lacks _scenarioDependsOnLeague, so "gold"
    // changes nothing there. An empty or unknown mode ends at the default mode, never at null.
    struct
    {
        const char *Mode, *League, *Scenario;
    } cases[] = {
        {"ranked", "gold", "Ice"},     {"ranked", "silver", "Meadow"}, {"ranked", "", "Meadow"},
        {"default", "gold", "Meadow"}, {"", "gold", "Meadow"},         {"unknown", "gold", "Meadow"},
    };
    for (auto& c : cases)
        EXPECT_EQ(modes.GetGameMode(c.Mode)->GetScenarioIdByLeagueId(c.League)->Name(), c.Scenario)
            << c.Mode << " " << c.League;

    // The default scenario belongs to a mode as much as the listed ones: Meadow appears only as
    // _defaultScenario. Other is loaded, but the mode doesn't refer to it.
    auto has = [&](const char* name) {
        return modes.GetGameMode("ranked")->HasScenario(*Preload::Resources().FindAtPath<ScenarioConfig>(name));
    };
    EXPECT_TRUE(has("Meadow"));
    EXPECT_TRUE(has("Ice"));
    EXPECT_FALSE(has("Other"));
}

TEST(DeathZones, AreCompletedFromTheirStages)
{
    DeathZoneConfig zone;
    zone.MaxRadius = 500;
    zone.StableStages.resize(3);
    // Each row breaks a rule on purpose: an announcement longer than the change, a negative one
    // with a falling loot category, and a last radius that isn't 0.
    struct
    {
        float Radius, Announcement;
        std::uint32_t Category;
    } authored[] = {{300, 30, 2}, {100, -1, 1}, {50, 5, 3}};
    for (int i = 0; i < 3; ++i)
    {
        auto& stage = zone.StableStages[std::size_t(i)];
        stage.Radius = authored[i].Radius;
        stage.ChangeTime = 20;
        stage.PauseTime = 10;
        stage.ShiftFactor = 1;
        stage.ChangeAnnouncementTime = authored[i].Announcement;
        stage.LootDropCategory = authored[i].Category;
    }
    zone.CompleteStages();

    // The last stage always closes to radius 0 without a shift. Changes are measured from the
    // stage before, the first from MaxRadius: 500 - 300, 300 - 100, 100 - 0. Announcements of 30
    // and -1 become 20 and 0, and the loot category never falls, so 1 is raised to the 2 before
    // it.
    struct
    {
        float Radius, Change, Announcement, Shift;
        std::uint32_t Category;
    } expected[] = {{300, 200, 20, 1, 2}, {100, 200, 0, 1, 2}, {0, 100, 5, 0, 3}};
    for (int i = 0; i < 3; ++i)
    {
        auto& stage = zone.GetDeathZoneStage(i);
        EXPECT_EQ(stage.Radius, expected[i].Radius) << i;
        EXPECT_EQ(stage.RadiusChange, expected[i].Change) << i;
        EXPECT_EQ(stage.ChangeAnnouncementTime, expected[i].Announcement) << i;
        EXPECT_EQ(stage.ShiftFactor, expected[i].Shift) << i;
        EXPECT_EQ(stage.LootDropCategory, expected[i].Category) << i;
    }
    // Three stages of 20 for the change and 10 for the pause.
    EXPECT_EQ(zone.OverallTime, 90);
    // Stages are counted from 0 here, so 3 is one past the end.
    EXPECT_FALSE(zone.IsThereStage(3));
}
