#include "battle/foundation/model/battle_parameters.h"
#include "battle/foundation/model/player_data.h"
#include "battle/foundation/model/tutorial_battle_params.h"
#include "config/app_settings/player_settings.h"
#include "config/classes/player_class_config.h"
#include "config/meta/league_config.h"
#include "config/scenarios/death_zone_config.h"
#include "config/scenarios/game_mode_config.h"
#include "config/scenarios/scenario_config.h"
#include "tests/engine_support/prefs/stored_settings.h"
#include "tests/support/preload.h"
#include "tests/support/recorded_log.h"

#include <gtest/gtest.h>

using namespace Mechanic::Battle::Model;
using Api::Protocol::Message::HttpResponse::Models::PlayerData;
using Lib::Engine::Guid;

namespace
{

const std::map<std::string, std::string> files{
    {"Game.asset", R"({ "$type": "GameConfig", "GeneralConfig": { "AutoDeployTime": 12 },
        "_classes": "Preloaded/Classes", "_scenarioCollectionConfig": "Preloaded/Modes",
        "_deathZone": "Preloaded/Zone", "_tutorialDeathZone": "Preloaded/SmallZone",
        "_tutorialConfig": "Preloaded/Tutorial", "_startClassesConfig": "Preloaded/StartClasses" })"},
    {"Classes.asset", R"({ "$type": "PlayerClassSetConfig", "_defaultClass": "Preloaded/Knight" })"},
    {"Knight.asset", R"({ "$type": "PlayerClassConfig", "_metaUid": "knight", "_leagueConfig": "Preloaded/Ladder" })"},
    {"Wizard.asset", R"({ "$type": "PlayerClassConfig", "_metaUid": "wizard" })"},
    {"Ladder.asset", R"({ "$type": "LeagueConfig", "Leagues": [
        { "MetaUid": "bronze", "Stages": [{ "PointsRequired": 0 }] },
        { "MetaUid": "silver", "Stages": [{ "PointsRequired": 100 }] }] })"},

    {"Modes.asset", R"({ "$type": "ScenarioCollectionConfig", "_defaultMode": "Preloaded/Plain",
        "_modes": ["Preloaded/Ranked"], "_tutorialMode": "Preloaded/Lesson" })"},
    {"Plain.asset", R"({ "$type": "GameModeConfig", "_defaultScenario": "Preloaded/Meadow" })"},
    {"Ranked.asset", R"({ "$type": "GameModeConfig", "MetaId": "ranked", "MaxPlayers": 4,
        "_scenarioDependsOnLeague": true, "_defaultScenario": "Preloaded/Meadow",
        "_scenarios": ["Preloaded/Leagueless", "Preloaded/Swamp", "Preloaded/Ice"] })"},
    {"Lesson.asset", R"({ "$type": "GameModeConfig", "_defaultScenario": "Preloaded/Yard" })"},
    {"Meadow.asset", R"({ "$type": "Mechanic.Battle.Impl.Shared.Configs.ScenarioConfig" })"},
    {"Leagueless.asset", R"({ "$type": "Mechanic.Battle.Impl.Shared.Configs.ScenarioConfig" })"},
    {"Swamp.asset", R"({ "$type": "Mechanic.Battle.Impl.Shared.Configs.ScenarioConfig", "LeagueMetaUid": "bronze" })"},
    {"Ice.asset", R"({ "$type": "Mechanic.Battle.Impl.Shared.Configs.ScenarioConfig", "LeagueMetaUid": "silver" })"},
    {"Yard.asset", R"({ "$type": "Mechanic.Battle.Impl.Shared.Configs.ScenarioConfig" })"},
    {"Zone.asset", R"({ "$type": "DeathZoneConfig" })"},
    {"SmallZone.asset", R"({ "$type": "DeathZoneConfig" })"},

    {"Cap.asset", R"({ "$type": "HeadItemConfig", "_metaUid": "cap" })"},
    {"Hat.asset", R"({ "$type": "HeadItemConfig", "_metaUid": "hat" })"},
    {"Tutorial.asset", R"({ "$type": "TutorialConfig", "_equipmentLevels": { "HeadLevel": 3 },
        "_headItemConfig": "Preloaded/Cap", "_playerClass": "Preloaded/Knight" })"},
    {"StartClasses.asset", R"({ "$type": "StartClassesConfig",
        "MageClass": { "HeadItemConfig": "Preloaded/Hat", "_playerClasses": ["Preloaded/Wizard"] } })"},
};

class BattleParams : public testing::Test
{
protected:
    static void SetUpTestSuite() { Preload::AddTypes<>(); }

    static PlayerData PlayerWith(std::int32_t leaguePoints)
    {
        PlayerData player;
        player.LeaguePoints = leaguePoints;
        player.Mmr = float(leaguePoints) / 2;
        return player;
    }

    Preload _preload{files};
};

}

TEST_F(BattleParams, FollowFromTheAssignedPlayers)
{
    struct
    {
        const char* Mode;
        std::vector<std::int32_t> Points;
        const char* Scenario;
        std::int32_t AveragePoints;
        float AverageMmr;
        std::int32_t Bots;
    } cases[] = {
        {"ranked", {10, 17}, "Swamp", 13, 6.75f, 2},      {"ranked", {60, 140}, "Ice", 100, 50, 2},
        {"ranked", {-5}, "Meadow", -5, -2.5f, 3}, // below the first stage
        {"ranked", {1, 2, 3, 4, 5}, "Swamp", 3, 1.5f, 0}, {"ranked", {}, "Swamp", 0, 0, 4},
        {"default", {140}, "Meadow", 140, 70, 29},        {"", {140}, "Meadow", 140, 70, 29},
    };
    for (auto& c : cases)
    {
        BattleParameters battle("b1", c.Mode, 2, {"Fast_target"});
        for (auto points : c.Points)
            battle.AddPlayerData(Guid::New(), PlayerWith(points));

        SCOPED_TRACE(testing::Message() << c.Mode << " " << testing::PrintToString(c.Points));
        EXPECT_EQ(battle.IsValid(), !c.Points.empty());
        EXPECT_EQ(battle.GetScenario().Name(), c.Scenario);
        EXPECT_EQ(battle.GetAverageLeaguePoints(), c.AveragePoints);
        EXPECT_EQ(battle.GetAverageMmr(), c.AverageMmr);
        EXPECT_EQ(battle.GetBotsAmount(), c.Bots);
        EXPECT_EQ(battle.GetDeathZoneConfig().Name(), "Zone");
        EXPECT_EQ(battle.TimeToAutoDeploy(), 12);
        EXPECT_TRUE(battle.FlagsProvider.HasFlagOrPart("Fast"));
    }

    Preload::Resources()
        .FindAtPath<Mechanic::Battle::Impl::Shared::Configs::PlayerClassConfig>("Knight")
        ->LeagueConfig = nullptr;
    EXPECT_EQ(BattleParameters("b2", "ranked", 1, {}).GetScenario().Name(), "Meadow");
}

TEST_F(BattleParams, KeepTheNewestRecordOfAPlayer)
{
    const auto ann = Guid::New();
    auto later = PlayerWith(30);
    later.TeamId = 7;
    later.MetaData = {"Ann", BattleViewType::PlayerType::PlayerMale};
    later.Flags = {"A", "B"};

    BattleParameters battle("b1", "", 1, {});
    battle.AddPlayerData(ann, PlayerWith(10));
    battle.AddPlayerData(Guid::New(), PlayerWith(20));
    battle.AddPlayerData(ann, later);

    ASSERT_EQ(battle.Players.Count(), 2u);
    auto& [id, player] = battle.Players.EntryAt(0);
    EXPECT_EQ(id, ann);
    EXPECT_EQ(player.LeaguePoints, 30);
    EXPECT_EQ(player.TeamId, 7);
    EXPECT_EQ(player.Profile.Name, "Ann");
    EXPECT_EQ(player.Flags, "A,B");
}

TEST_F(BattleParams, OfTheTutorialFollowTheStartClass)
{
    struct
    {
        const char *StartClass, *Name, *Class, *Head;
        int HeadLevel, Errors;
    } cases[] = {
        {nullptr, "TUTORIAL", "knight", "cap", 3, 0},
        {"mage", "Ann", "wizard", "hat", 1, 0},
        {"druid", "TUTORIAL", "knight", "cap", 3, 1}, // of another version
    };
    for (auto& c : cases)
    {
        StoredSettings store;
        RecordedLog log;
        if (c.StartClass)
            App::Settings::PlayerSettings::SavePlayerStartClass(
                {c.StartClass, "Ann", false, BattleViewType::PlayerType::PlayerFemale});

        TutorialBattleParams battle("t1", {});
        const auto id = Guid::New();
        battle.AddPlayerData(id, {});
        battle.AddPlayerData(id, {}); // after a lost connection

        SCOPED_TRACE(c.StartClass ? c.StartClass : "none");
        ASSERT_EQ(battle.Players.Count(), 1u);
        auto& player = battle.Players.At(id);
        EXPECT_EQ(player.Profile.Name, c.Name);
        EXPECT_EQ(player.Equipment.Class->ConfigMetaId, c.Class);
        EXPECT_EQ(player.Equipment.HeadItem->ConfigMetaId, c.Head);
        EXPECT_EQ(player.Equipment.HeadItem->Level, c.HeadLevel);
        EXPECT_FALSE(player.Equipment.LegsItem); // not authored here
        EXPECT_EQ(log.Lines().size(), std::size_t(2 * c.Errors));

        EXPECT_EQ(battle.GetScenario().Name(), "Yard");
        EXPECT_EQ(battle.GetDeathZoneConfig().Name(), "SmallZone");
        EXPECT_EQ(battle.GetBotsAmount(), 0);
    }
}
