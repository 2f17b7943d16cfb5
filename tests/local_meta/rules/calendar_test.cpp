#include "config/scenarios/game_mode_config.h"
#include "config/scenarios/scenario_collection_config.h"
#include "local_meta/rules/battle_pass.h"
#include "local_meta/rules/configs.h"
#include "local_meta/rules/leagues.h"
#include "local_meta/rules/micro_leagues.h"
#include "local_meta/rules/offers.h"
#include "local_meta/rules/tasks.h"
#include "local_meta/rules/wallet.h"
#include "tests/local_meta/rules/rules_test.h"

namespace App::LocalMeta
{

class Calendar : public RulesTest
{
protected:
    // and then his next request comes
    void Wait(double hours)
    {
        PassHours(hours);
        _account = Stored(_account);
        CatchUp(_account);
    }

    Account _account = NewBarbarian();
};

TEST_F(Calendar, TheCapEndsWithTheUtcDayAndSparesTheBonus)
{
    GivePass(_account);
    for (int place : {1, 1, 1, 1, 2})
        Fight(_account, std::uint32_t(place));
    EXPECT_EQ(Json(Fight(_account, 1)), R"({"lootpoints":30,"bonus_lootpoints":15,"league_points":20})");
    EXPECT_EQ(_account.LootPoints, 100 + 500 + 250);

    Wait(11);
    EXPECT_EQ(Fight(_account, 1).LootPoints, 0);
    EXPECT_EQ(Json(ViewLootpointCap(_account)), R"({"cap":500,"current_amount":500,"seconds_to_reset":3600})");
    Wait(1);
    EXPECT_EQ(ViewLootpointCap(_account).CurrentAmount, 0);
    EXPECT_EQ(Fight(_account, 1).LootPoints, 100);
}

TEST_F(Calendar, ProgressEndsWithItsWindow)
{
    for (int i = 0; i < 3; ++i)
        Fight(_account, 30);
    auto tasks = ViewBattlePass(_account).Tasks;
    EXPECT_EQ(std::pair(tasks.at(0).TaskMetaUid, tasks[0].Current), std::pair(std::string("battles_2"), 2));
    EXPECT_EQ(tasks[0].ExpiredAt.Utc().ToString(), "2024-01-30 00:00:00");

    // the same task again
    Wait(4 * 24);
    tasks = ViewBattlePass(_account).Tasks;
    EXPECT_EQ(std::tuple(tasks.at(0).TaskMetaUid, tasks[0].TaskIndex, tasks[0].Current), std::tuple("battles_2", 4, 0));
    EXPECT_EQ(tasks.at(3).Current, 3); // the week goes on
    EXPECT_THROW(ClaimTask(_account, Calls::BattlePassClaimTaskRequest("slot_1")), Refusal);
}

TEST_F(Calendar, ADoneTaskGivesItsPointsOnceAlsoToWhoDoesNotCollectThem)
{
    struct
    {
        bool HasPass, Collects;
        int Points;
    } cases[] = {{false, false, 40}, {false, true, 40}, {true, false, 40 + 30}};
    for (auto& c : cases)
    {
        _account = NewBarbarian();
        if (c.HasPass)
            GivePass(_account);
        FinishTask(_account, "slot_1");
        FinishTask(_account, "slot_3"); // for who has the pass
        if (c.Collects)
            ClaimTask(_account, Calls::BattlePassClaimTaskRequest("slot_1"));
        Wait(24);
        GivePass(_account);
        Wait(24);
        EXPECT_EQ(ViewBattlePass(_account).Points, c.Points) << c.HasPass << c.Collects;
    }

    // on the last day of a lap they still earn its rewards
    _account = NewBarbarian();
    Wait(21 * 24);
    FinishTask(_account, "slot_1");
    FinishTask(_account, "slot_2");
    const int gold = _account.Soft;
    Wait(24);
    EXPECT_EQ(_account.Soft, gold + 100);
}

TEST_F(Calendar, ANewLapGivesWhatWasLeftAndSaysSoOnce)
{
    GivePass(_account);
    GivePassLevels(_account, 1);
    ReceivePassReward(_account, Calls::BattlePassReceiveRewardRequest("stage_1"));
    Wait(27 * 24 + 11);
    EXPECT_EQ(ViewBattlePass(_account).Points, 80);

    Wait(1);
    EXPECT_EQ(std::pair(_account.Soft, _account.Hard), std::pair(600, 70));
    Wait(28 * 24); // unseen, the report outlasts another lap
    const auto view = ViewBattlePass(_account);
    EXPECT_EQ(Json(view.PreviousSeasonLoot), R"([{"id":"hard","type":"currency","amount":20}])");
    EXPECT_TRUE(view.Points == 0 && !view.IsPremiumEnabled && view.Rewards.empty());
    EXPECT_TRUE(ViewBattlePass(_account).PreviousSeasonLoot.empty());
}

TEST_F(Calendar, InTenYearsEverySlotHasATaskOnEveryDay)
{
    Wait(3653 * 24);
    for (int day = 0; day < 28; ++day, Wait(24))
    {
        const auto view = ViewBattlePass(_account);
        EXPECT_EQ(view.SeasonId, "season_1");
        EXPECT_EQ(view.Tasks.size(), 6u) << day;
        for (auto& task : view.Tasks)
            EXPECT_GT(task.ExpiredAt, Lib::Engine::DateTimeOffset::UtcNow());
    }
}

TEST_F(Calendar, OffersKeepTheirIdsForTheirPeriods)
{
    const auto first = ViewOffers(_account);
    ASSERT_EQ(first.size(), 4u);
    EXPECT_EQ(first[0].ExpireAt + first[1].ExpireAt + first[2].ExpireAt, "2024-02-01T12:00:00Z"
                                                                         "2024-01-30T00:00:00Z"
                                                                         "2024-02-05T00:00:00Z");
    _account.Hard = 1000;
    BuyOffer(_account, first[1].Uuid);

    Wait(12);
    const auto second = ViewOffers(_account);
    ASSERT_EQ(second.size(), 4u);
    EXPECT_NE(second[1].Uuid, first[1].Uuid);
    EXPECT_EQ(second[2].Uuid, first[2].Uuid);

    Wait(24);
    EXPECT_EQ(ViewOffer(_account, second[1].Uuid).ExpireAt, "2024-01-31T00:00:00Z");
    EXPECT_THROW(BuyOffer(_account, second[1].Uuid), Refusal);

    Wait(36);
    EXPECT_EQ(ViewOffers(_account).at(0).Preset, "daily");
    EXPECT_THROW(BuyOffer(_account, first[0].Uuid), Refusal);
}

TEST_F(Calendar, APlainMicroLeagueGivesOneCrateAfterItsEnd)
{
    const Calls::MicroLeagueStartRequest start(10);
    auto take = [&](const char* crate) { return ReceiveMicroLeagueReward(_account, {crate, 0}); };
    EXPECT_FALSE(ViewMicroLeague(_account).Exists);
    EXPECT_THROW(StartMicroLeague(_account, Calls::MicroLeagueStartRequest(1'000'000)), Refusal);

    const auto league = StartMicroLeague(_account, start);
    EXPECT_EQ(league.Competitors.size(), 10u);
    Wait(23);
    EXPECT_EQ(Json(StartMicroLeague(_account, start)), Json(league));
    EXPECT_THROW(take("gold_crate"), Refusal);

    // what he has gained is the distance from its start
    Fight(_account, 1);
    Wait(1);
    Fight(_account, 1);
    EXPECT_EQ(LadderOf(_account, OverallLadder).Points - ViewMicroLeague(_account).StartPoints, 20);
    EXPECT_THROW(take("diamond_crate"), Refusal);
    EXPECT_TRUE(take("gold_crate").State.IsRewardTaken);
    EXPECT_THROW(take("gold_crate"), Refusal);
    EXPECT_EQ(Json(_account.Inventory.Crates), R"({"gold_crate":1})");
    EXPECT_FALSE(StartMicroLeague(_account, start).IsRewardTaken);
}

TEST_F(Calendar, RivalsOfAStageGainEvenlyAndOvertakeWhenTheViewSaid)
{
    auto best = [&] { return ViewStagedMicroLeague(_account).Competitors.at(0).CurrentPoints; };
    EXPECT_EQ(best(), 0);
    Fight(_account, 1);
    const auto warning = ViewStagedMicroLeague(_account).Notifications.at(0);
    EXPECT_EQ(warning.Name, "micro_leagues_lost_top_1");

    const auto hours = (warning.Time - Lib::Engine::DateTime::UtcNow()).TotalHours();
    Wait(hours - 0.01);
    EXPECT_EQ(best(), 20);
    Wait(0.02);
    EXPECT_EQ(best(), 21);
    EXPECT_THROW(ReceiveStagedMicroLeagueReward(_account), Refusal);

    Wait(24);
    Fight(_account, 1);
    EXPECT_EQ(ViewStagedMicroLeague(_account).CurrentPoints, 20);
}

TEST_F(Calendar, ThePlaceInAStageDecidesTheNextOne)
{
    struct
    {
        const char* League;
        int Stage, Place;
        const char* Next;
        int NextStage;
        const char* Crate;
    } cases[] = {
        {"apprentices", 1, 1, "apprentices", 2, "silver_crate"},
        {"apprentices", 3, 5, "masters", 1, "bronze_crate"},
        {"apprentices", 2, 10, "apprentices", 2, ""},
        {"apprentices", 1, 20, "apprentices", 1, ""},
        {"masters", 1, 20, "apprentices", 3, ""},
        {"masters", 2, 1, "masters", 2, "diamond_crate"},
    };
    for (auto& c : cases)
    {
        SCOPED_TRACE(&c - cases);
        _account = NewBarbarian();
        _account.StagedMicroLeague = {c.League, c.Stage, _account.CreatedAt - 86400, _account.CreatedAt, 7};
        const auto rivals = ViewStagedMicroLeague(_account).Competitors;
        _account.StagedMicroLeague->Points = c.Place <= 19 ? rivals.at(std::size_t(c.Place - 1)).CurrentPoints : 0;

        const auto result = ViewStagedMicroLeague(_account);
        EXPECT_EQ(std::tuple(result.NextLeagueName, result.NextStage, result.CrateName),
                  std::tuple(c.Next, c.NextStage, c.Crate));
        const auto next = ReceiveStagedMicroLeagueReward(_account);
        EXPECT_EQ(
            std::tuple(next.CurrentLeagueName, next.CurrentStage, next.CrateName, next.HasReward, next.CurrentPoints),
            std::tuple(c.Next, c.NextStage, c.Crate, *c.Crate != 0, 0));
        EXPECT_EQ(_account.Inventory.Crates.Contains(c.Crate), *c.Crate != 0);
    }
}

TEST_F(Calendar, TheModeMovesOnWhenAllItsConditionsAreMet)
{
    auto& modes = *GameOf(_account).ScenarioCollectionConfig;
    auto& mode = *modes.GetGameMode(_account.GameMode);
    mode.GoToNextMode = true;
    mode.BattlesPlayed = 2;
    mode.BestPlace = 5;
    mode.NextMode = modes.GetGameMode("squad");
    for (auto [first, second, movesOn] : {std::tuple{5u, 30u, true}, {6u, 6u, false}})
    {
        auto account = _account;
        Fight(account, first);
        EXPECT_EQ(account.GameMode, mode.MetaId);
        Fight(account, second);
        EXPECT_EQ(account.GameMode == "squad", movesOn);
    }
}

}
