#include "meta/states/battle_pass_state.h"
#include "meta/states/currency_state.h"
#include "telemetry/client/micro_league_state.h"

#include <gtest/gtest.h>

namespace App::Client::Meta::States
{

TEST(StateQueries, ATaskCountsWhenItIsDoneUnclaimedAndThePlayersToClaim)
{
    using Slot = BattlePassState::SeasonConfig::TaskSlot;
    using enum Slot::PeriodEnum;
    const BattlePassState::SeasonConfig season;
    const struct
    {
        int Current;
        bool IsClaimed, IsPremiumSlot, HasPremium, HasSeason;
        std::optional<Slot::PeriodEnum> Asked;
        int Count;
    } cases[] = {
        {5, false, false, false, true, {}, 1},  {4, false, false, false, true, {}, 0},
        {6, true, false, false, true, {}, 0},   {5, false, true, false, true, {}, 0},
        {5, false, true, true, true, {}, 1},    {5, false, false, false, false, {}, 0},
        {5, false, false, false, true, Day, 1}, {5, false, false, false, true, Week, 0},
    };
    for (auto& c : cases)
    {
        Slot slot;
        slot.Period = Day;
        slot.IsPremium = c.IsPremiumSlot;

        BattlePassState state;
        state.Season = c.HasSeason ? &season : nullptr;
        state.HasPremium = c.HasPremium;
        auto& task = state.Tasks.emplace_back();
        task.Slot = &slot;
        task.Data.Goal = 5;
        task.Data.Current = c.Current;
        task.Data.IsClaimed = c.IsClaimed;
        EXPECT_EQ(state.GetUnclaimedTaskCount(c.Asked), c.Count) << &c - cases;
    }
}

TEST(StateQueries, OnlyPointsSinceTheStartCountAndTiesGoToThePlayer)
{
    const std::pair<std::vector<MicroLeagueState::Player>, int> cases[] = {
        {{}, 1},
        {{{"equal", 30, false, 10}, {"equal", 920, false, 900}}, 1},
        {{{"ahead", 21, false, 0}, {"rich", 900, false, 899}}, 2},
    };
    for (auto& [rivals, place] : cases)
    {
        MicroLeagueState state;
        state.StartPoints = 100;
        state.CurrentPoints = 120;
        state.Competitors = rivals;
        EXPECT_EQ(state.GetPlace(), place);

        auto table = state.AllPlayers("Ann");
        std::ranges::stable_sort(table, std::greater(), &MicroLeagueState::Player::PointsForOrdering);
        EXPECT_EQ(table[place - 1].Name, "Ann");
    }
}

TEST(StateQueries, NobodyHasABalanceOfRealMoney)
{
    using Mechanic::Store::Model::CurrencyType;
    for (auto type : {CurrencyType::None, CurrencyType::Real, CurrencyType(77)})
        EXPECT_THROW(CurrencyState().GetCurrency(type), Lib::Engine::ArgumentError);
}

}
