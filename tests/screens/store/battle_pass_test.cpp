#include "config/meta/battle_pass_task_config.h"
#include "screens/meta_access.h"
#include "screens/store/battle_pass/battle_pass_models.h"
#include "screens/store/battle_pass/battle_pass_purchase_presenter.h"
#include "screens/store/battle_pass/battle_pass_tasks_model.h"
#include "screens/store/battle_pass/stage_item_view.h"
#include "tests/screens/main/main_screen_test.h"

namespace App::Client::Meta::Views::BattlePass
{

using namespace Lib::Engine;
using RewardState = BattlePassModel::RewardState;
using Period = BattlePassTasksModel::PeriodEnum;

// The season's stages take 80 points each, thirty of them; every fifth is special.
class BattlePassTest : public MainScreenTest
{
protected:
    static const SeasonConfig& Season() { return *StateOf<BattlePassState>().Value()->Season; }

    static void Tell(int points, bool hasPremium = false, std::vector<std::string> received = {})
    {
        Set<BattlePassState>([&](auto& state) {
            state->Points = points;
            state->HasPremium = hasPremium;
            state->ReceivedRewards = received;
        });
    }
};

TEST_F(BattlePassTest, PointsGiveLevelsAndRewards)
{
    const struct
    {
        int Points;
        bool HasPremium;
        std::vector<std::string> Received;
        int Level;
        const char *Progress, *Rewards; // free and elite of the first three stages
        int LevelsLeft;
    } cases[] = {
        {0, false, {}, 0, "0 / 80", "LL LL LL", 30},
        {79, true, {}, 0, "79 / 80", "LL LL LL", 30},
        {80, false, {}, 1, "0 / 80", "AL LL LL", 29},
        {200, false, {"stage_1"}, 2, "40 / 80", "RL AL LL", 28},
        {200, true, {"stage_1", "stage_2_prem"}, 2, "40 / 80", "RA AR LL", 28},
        {0, false, {"stage_1"}, 0, "0 / 80", "RL LL LL", 30}, // what was taken stays taken
        {2399, false, {}, 29, "79 / 80", "AL AL AL", 1},
        {2400, false, {}, 29, "80", "AL AL AL", 0},
        {9999, false, {}, 29, "80", "AL AL AL", 0},
    };
    BattlePassModel model;
    model.OnEnabled();
    for (auto& c : cases)
    {
        Tell(c.Points, c.HasPremium, c.Received);
        std::string rewards;
        for (auto& stage : model.Stages.Value() | std::views::take(3))
            rewards += Format("{0}{1} ", "LAR"[std::to_underlying(stage.FreeReward.State)],
                              "LAR"[std::to_underlying(stage.PremiumReward.State)]);
        const auto xp = model.Xp.Value();
        EXPECT_EQ(std::tuple(xp.Level, xp.StageProgress(), rewards, xp.LevelLeftTillMax()),
                  std::tuple(c.Level, c.Progress, std::string(c.Rewards) + " ", c.LevelsLeft))
            << c.Points;
    }
}

TEST(BattlePassTrack, ABarRunsFromTheMiddleOfItsStageToThatOfTheNext)
{
    const BattlePassModel::Stage first{0, 0, 80, 160, {}, {}}, inner{1, 80, 160, 240, {}, {}},
        last{29, 2320, 2400, 0, {}, {}};
    const struct
    {
        const BattlePassModel::Stage& Stage;
        float Points, Fill;
    } cases[] = {
        {first, 0, 0},   {first, 80, 0},  {first, 100, 0.5f},   {first, 120, 1},
        {first, 500, 1}, {inner, 119, 0}, {inner, 130, 0.125f}, {inner, 160, 0.5f},
        {inner, 200, 1}, {last, 2360, 0}, {last, 2400, 0.5f},
    };
    for (auto& c : cases)
        EXPECT_FLOAT_EQ(StageItemView::GetFillAmount(c.Stage, c.Points), c.Fill) << c.Stage.Level << ": " << c.Points;
}

TEST(BattlePassPrice, TheOldOneIsWithoutTheDiscount)
{
    for (auto [cents, discount, dollars] : {std::tuple{1099, 50, 22}, {999, 30, 15}, {999, 0, 0}, {999, 100, 0}})
        EXPECT_EQ(BattlePassPurchaseButtonView::OldPrice(cents, discount), dollars) << cents << " " << discount;
}

TEST_F(BattlePassTest, TheNextSpecialStageIsShownAheadOrElseTheLastOne)
{
    for (auto [lastVisible, special] : {std::pair{3, 4}, {4, 9}, {28, 29}, {29, 29}})
        EXPECT_EQ(BattlePassUiModel::FindNextSpecialRewardIndex(Season(), lastVisible), special) << lastVisible;

    // a reward that is claimed meanwhile is redrawn
    BattlePassUiModel model;
    model.OnEnabled();
    Publish(VisibleRewardItemsMessage{3});
    Tell(400);
    EXPECT_EQ(model.SpecialReward.Value().Free.State, RewardState::Available);
    Tell(400, false, {"stage_5"});
    EXPECT_EQ(model.SpecialReward.Value().Free.State, RewardState::Received);
}

TEST_F(BattlePassTest, TasksStandInTheOrderOfTheirUse)
{
    using enum BattlePassTasksModel::TaskState;
    const SeasonConfig::TaskSlot slots[] = {{"a", Period::Day, false, {}},
                                            {"b", Period::Day, true, {}},
                                            {"c", Period::Day, false, {}},
                                            {"d", Period::Week, true, {}}};
    const Mechanic::Meta::Configs::BattlePassTaskConfig config;
    BattlePassState state;
    state.Season = &Season();
    for (auto& slot : slots)
    {
        auto& task = state.Tasks.emplace_back(BattlePassState::Task{{}, &config, &slot});
        task.Data.Goal = 3;
        task.Data.Current = slot.MetaUid == "a" ? 1 : 3;
    }

    auto listed = [&] {
        std::string text;
        for (auto& task : BattlePassTasksModel::GetTasksFromState(state))
            text += Format("{0}{1} ", task.Slot, int(task.State));
        return text;
    };
    EXPECT_EQ(listed(), "c2 b0 d0 a1 ");
    state.HasPremium = true;
    EXPECT_EQ(listed(), "b2 d2 c2 a1 ");
    state.Tasks[2].Data.IsClaimed = true;
    EXPECT_EQ(listed(), "b2 d2 a1 c3 ");
}

TEST_F(BattlePassTest, PeriodsCountFromTheSeasonsStart)
{
    const auto state = StateOf<BattlePassState>().Value();
    const auto passed = DateTime::UtcNow() - Season().Start();
    for (auto [period, days] : {std::pair{Period::Day, 1}, {Period::Week, 7}, {Period::Season, 28}})
    {
        const auto left = BattlePassTasksModel::TimeFromState(*state, period);
        EXPECT_TRUE(left >= TimeSpan() && left < TimeSpan::FromDays(days));
        EXPECT_NEAR(std::remainder((passed + left).TotalDays(), days), 0, 0.001);
    }
    EXPECT_THROW(BattlePassTasksModel::TimeFromState(*state, Period::None), OutOfRangeError);
}

}
