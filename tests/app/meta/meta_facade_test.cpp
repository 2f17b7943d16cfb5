#include "app/meta/meta_facade.h"

#include "app/meta/battle_pass_purchase_handler.h"
#include "app/meta/meta_routes.h"
#include "config/game_config/game_config.h"
#include "config/meta/reward_config.h"
#include "config/meta/store_config.h"
#include "engine/base/type_name.h"
#include "meta/ads/ads_manager.h"
#include "tests/meta/services_test.h"

namespace App::Client::Meta
{

using namespace Mechanic::Meta::Testing;
using namespace Routes;
using Mechanic::Meta::Publish;
using MatchResult = BattlePlayerFinishData::MatchResult;

namespace
{

struct RecordedBuilder final : IFacadeBuilder
{
    std::string Made;

    FacadePtr CreateMetaFacade(FinishData, bool) override { return nullptr; }
    FacadePtr CreateNewMetaFacade(const std::string&, std::uint32_t, FinishData) override { return nullptr; }
    App::NetworkHolder& NetworkHolder() const override { throw NotSupportedError("no network"); }
    ConnectionContext GetConnectionContext() const override { return {}; }

    FacadePtr CreateBattleFacade(const Settings::IpEndpoint& server, std::string battleId, std::string scene,
                                 std::int32_t teamSize) override
    {
        Made += Format("{0}:{1} {2} {3} for {4}", server.Address, server.Port, battleId, scene, teamSize);
        return nullptr;
    }
};

class MetaFacadeTest : public ServicesTest
{
protected:
    MetaFacadeTest()
    {
        _player->Services = nullptr;
        _ads = std::make_shared<Mechanic::Ads::Client::AppLovinAdsManager>(_player->Tokens);
    }

    MetaFacade& Enter(IFacadeBuilder::FinishData battle = nullptr, bool queuesAgain = false)
    {
        const std::shared_ptr<Lib::Net::Channel::ChannelClientProvider> channels(_ads, &_player->Channels);
        return _facade.emplace(_builder, MetaFacade::Connection{_player->Client, channels, _ads}, Host(),
                               std::move(battle), queuesAgain);
    }

    void LogInAndSettle()
    {
        _player->StartLogin(Veteran);
        RunUntil([&] { return _facade->IsReady().Value(); });
        Settle();
    }

    RecordedBuilder _builder;
    std::shared_ptr<Mechanic::Ads::Client::AppLovinAdsManager> _ads;
    std::optional<MetaFacade> _facade;
};

std::string TextOf(const IUIRoute& route)
{
    if (auto* main = dynamic_cast<const MetaMainRoute*>(&route))
        return main->StartBattle ? "main, queues" : "main";
    if (auto* reward = dynamic_cast<const MetaMatchRewardRoute*>(&route))
        return Format("{0}: league {1}, loot {2}+{3}", reward->IsVictory ? "victory" : "defeat", reward->LeaguePoints,
                      reward->LootPoints, reward->BonusLootPoints);
    if (auto* progress = dynamic_cast<const MetaMatchResultProgressRoute*>(&route))
        return Format("place {0}, kills {1}: league {2}, loot {3}+{4}", progress->Place, progress->Kills,
                      progress->LeaguePoints, progress->LootPoints, progress->BonusLootPoints);
    return ShortTypeName(typeid(route));
}

}

TEST_F(MetaFacadeTest, WhatTheLoginHasAskedForIsNotAskedForAgain)
{
    Enter();
    LogInAndSettle();
    for (bool isNew : {false, true})
    {
        if (isNew) // as after a battle
            Enter();
        _facade->OnSceneLoaded();
        EXPECT_EQ(RequestsIn(Settle()).contains("Inventory"), isNew);
    }
}

TEST_F(MetaFacadeTest, TheBattleBeforeDecidesTheFirstScreen)
{
    const struct
    {
        std::optional<MatchResult> Outcome;
        bool HasReward, ShowsProgress, QueuesAgain;
        const char* Screen;
    } cases[] = {
        {{}, false, true, false, "main"},
        {MatchResult::Won, true, true, true, "main, queues"},
        {MatchResult::Tutorial, true, true, false, "main"},
        {MatchResult::Tutorial, true, false, false, "main"},
        {MatchResult::Won, true, false, false, "victory: league 8, loot 30+5"},
        {MatchResult::KilledByMob, true, false, false, "defeat: league 8, loot 30+5"},
        {MatchResult::KilledByHuman, true, true, false, "place 4, kills 2: league 8, loot 30+5"},
        {MatchResult::Won, false, false, false, "victory: league 0, loot 0+0"},
    };
    for (auto& c : cases)
    {
        auto battle = std::make_shared<BattlePlayerFinishData>();
        battle->Outcome = c.Outcome.value_or(MatchResult::Won);
        battle->Place = 4;
        battle->KillCount = 2;
        if (c.HasReward)
            battle->Reward = {.LootPoints = 30, .BonusLootPoints = 5, .LeaguePoints = 8};
        Host().Flags.SetFlags(Texts(c.ShowsProgress, "PostBattleProgressReport_target"));

        auto& facade = Enter(c.Outcome ? battle : nullptr, c.QueuesAgain);
        facade.OnStateLoaded();
        EXPECT_EQ(TextOf(*facade.Router.CurrentRoute().Value()), c.Screen);
        EXPECT_TRUE(facade.Router.History().empty()) << c.Screen;
    }
}

TEST_F(MetaFacadeTest, ALaterAccountAnswerLeavesThePlayerWhereHeIs)
{
    auto& facade = Enter();
    facade.Router.GoTo(std::make_shared<MetaStoreRoute>());
    facade.OnStateLoaded();
    EXPECT_EQ(TextOf(*facade.Router.CurrentRoute().Value()), "MetaStoreRoute");
}

TEST_F(MetaFacadeTest, ItIsReadyOnceAndOnlyWithAllRequiredStates)
{
    Enter();
    LogInAndSettle();

    auto& facade = Enter();
    int changes = 0;
    facade.IsReady().Subscribe([&](bool) { ++changes; });
    Forge("LeaderboardInfoRequest", 500, "{}");
    facade.OnSceneLoaded();
    Settle();
    EXPECT_FALSE(facade.CanHideLoading());

    for (int token = 0; token < 2; ++token)
    {
        _player->Tokens->RaiseAuthorized();
        Settle();
    }
    EXPECT_TRUE(facade.CanHideLoading());
    EXPECT_EQ(changes, 1);
}

TEST_F(MetaFacadeTest, ABattleFoundWhileTheSceneLoadsIsEnteredAfterwards)
{
    auto& facade = Enter();
    Publish(Mechanic::Matching::Messages::TransitionMessage{"10.0.0.7", 4000, "battle", 2});
    EXPECT_EQ(_builder.Made, "");

    int transitions = 0;
    facade.Transitioned.Add([&](auto&) { ++transitions; });
    facade.OnResolved();
    facade.OnResolved();
    EXPECT_EQ(_builder.Made, "10.0.0.7:4000 battle BattleMap for 2");
    EXPECT_EQ(transitions, 1);
    RunFor(MetaFacade::REQUIRED_STATES_TIMEOUT + 1); // no error about states that nobody needs any more
}

TEST_F(MetaFacadeTest, NoServiceOfAnEndedStayAsksAgain)
{
    Enter();
    LogInAndSettle();
    _facade->Dispose();

    _player->Tokens->RaiseAuthorized();
    Publish(Mechanic::League::Messages::RequestLeaderboardInfoMessage());
    Publish(Mechanic::Currency::RequestCurrencyMessage());
    EXPECT_EQ(RequestsIn(Settle()), "");
}

TEST_F(MetaFacadeTest, ItBuysAsManyLootBoxesAsThePointsPayFor)
{
    Enter();
    LogInAndSettle();
    const int cost = Mechanic::Meta::CurrentConfig().RewardConfig->LootBoxCostInLootpoints;
    auto* league = _facade->GetStateProperty<States::LeagueState>().Value()->Global().LadderPosition().CurrentLeague;

    for (auto [points, boxes] : {std::pair(cost - 1, 0), {3 * cost - 1, 2}})
    {
        _facade->GetScope<States::CurrencyState>()->State().PlayerCurrencies.CurrenciesData.LootPoints = points;
        Publish(Mechanic::Store::Impl::Client::PurchaseAllLootBoxesMessage{league});
        const auto sent = std::exchange(Host().Lines, {});
        EXPECT_EQ(std::ranges::count_if(sent, [](auto& line) { return line.contains("Box"); }), boxes);
        EXPECT_TRUE(Holds(sent, {"request Currency"}));
    }
}

TEST_F(MetaFacadeTest, ACrateThatWaitsIsOpenedAlsoWhenTheLoginWasFasterThanTheScene)
{
    auto& facade = Enter();
    LogInAndSettle();
    Publish(Mechanic::Store::Impl::Client::StorePurchaseProductMessage{"bronze_crate"});
    Settle();
    facade.OnStateLoaded();

    facade.OnSceneLoaded();
    RunFrame(0);

    // and only once, though he goes on before its loot has come
    facade.Router.GoTo(std::make_shared<MetaMainRoute>());
    RunFrame(0);
    EXPECT_EQ(std::ranges::count(Settle(), "request OpenCrateRequest"), 1);
}

TEST_F(MetaFacadeTest, ABoughtPassIsPremiumBeforeTheServerSaysSo)
{
    using enum Mechanic::Store::Model::StoreProductType;
    auto& facade = Enter();
    LogInAndSettle();
    auto& state = *facade.GetStateProperty<States::BattlePassState>().Value();

    for (auto [type, isPremium, asks] :
         {std::tuple(None, false, false), {BattlePassLevel, false, true}, {BattlePassPlus, true, true}})
    {
        Configs::StoreProductConfig product;
        product.ProductType = type;
        state.HasPremium = false;
        Views::BattlePass::BattlePassPurchaseHandler(facade.BattlePassService()).HandleProductPurchased(product);
        EXPECT_EQ(state.HasPremium, isPremium);
        EXPECT_EQ(RequestsIn(Settle()).contains("BattlePass"), asks);
    }
}

TEST(MetaRoutes, OnlyArmourHasATabInTheInventory)
{
    using enum Configs::ItemSlot;
    for (auto [slot, tab] : {std::pair(Head, 0), {Body, 1}, {Legs, 2}, {Ring, -1}, {None, -1}})
    {
        MetaInventoryRoute route;
        route.SelectorIndex = -1;
        if (tab < 0)
            EXPECT_THROW(route.SetSelectorItemSlot(slot), OutOfRangeError);
        else
            route.SetSelectorItemSlot(slot);
        EXPECT_EQ(route.SelectorIndex, tab);
    }
}

}
