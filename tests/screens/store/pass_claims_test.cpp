#include "app/meta/meta_routes.h"
#include "engine/scene/node_paths.h"
#include "engine/ui/controls/button.h"
#include "meta/battle_pass/battle_pass_messages.h"
#include "meta/states/battle_pass_state.h"
#include "meta/states/currency_state.h"
#include "screens/store/battle_pass/battle_pass_rewards_presenter.h"
#include "screens/store/battle_pass/buy_level_presenter.h"
#include "tests/screens/account_test.h"

namespace App::Client::Meta::Views::BattlePass
{

using namespace Lib::Engine;
using namespace Mechanic::BattlePass::Messages;
using Routes::MetaBattlePassRoute;

// A new player with 220 points of the pass, 100 crystals and a finished task.
class PassClaimsTest : public AccountTest
{
protected:
    PassClaimsTest() : AccountTest("shopper") { LogIn("00000039-0000-4000-8000-000000000001"); }

    static const BattlePassState& Pass() { return *StateOf<BattlePassState>().Value(); }

    template <class TTab>
    static void Open()
    {
        MetaFacade::Current().Router.GoTo(std::make_shared<MetaBattlePassRoute>(std::make_shared<TTab>()));
        PlayUntil([] { return FindNode("Pass") && !LoadingScreenView::IsShown(); });
        RunFor(0.5);
    }

    // as often as the button takes it, at most twice
    static int TapTwice(std::string_view screen, std::string_view path)
    {
        const auto find = [&] {
            const auto found = FindNodes(*FindNode(screen), path);
            return found.empty() ? nullptr : found[0]->FindComponent<Button>();
        };
        PlayUntil([&] { return find() && find()->TakesInput(); });
        auto& button = *find();
        int taken = 0;
        for (int tap = 0; tap < 2; ++tap)
            if (button.TakesInput() && ++taken)
                button.Click();
        return taken;
    }
};

TEST_F(PassClaimsTest, TwoQuickTapsAreGivenAndPaidOnce)
{
    int rewards = 0;
    HearMessage<BattlePassRewardReceivedMessage>([&](auto&) { ++rewards; }, Subscriptions);

    Open<MetaBattlePassRoute::Tasks>();
    EXPECT_EQ(TapTwice("TasksTab", "Claim[0]"), 1);
    PlayUntil([] { return Pass().Points > 220; });

    Open<MetaBattlePassRoute::Rewards>();
    const auto stages = BattlePassSeasonConfigExtensions::ToStageList(Pass());
    for (int tap = 0; tap < 2; ++tap)
        PublishMessage<RewardItemSelected>({stages[0].FreeReward});
    PlayUntil([] { return !Pass().ReceivedRewards.empty(); });
    EXPECT_EQ(rewards, 1);

    Open<MetaBattlePassRoute::Rewards>();
    UI::ModalWindows::ShowModal<BuyLevelPresenter::BuyLevelPopup>();
    PlayUntil([] { return bool(FindFirst<BuyLevelPresenter>()); });
    RunFor(0.5);
    const int points = Pass().Points;
    EXPECT_GT(TapTwice("Tiles", "Levels[0]/Buy"), 0);
    PlayUntil([&] { return Pass().Points > points; });
    RunFor(1);
    EXPECT_EQ(StateOf<States::CurrencyState>().Value()->PlayerCurrencies.HardCurrency, 40);
    EXPECT_EQ(Pass().Points, points + 80); // one level
}

TEST_F(PassClaimsTest, ARefusedRewardIsSaidAndCanBeTappedAgain)
{
    Open<MetaBattlePassRoute::Rewards>();
    int requests = 0;
    HearMessage<RequestBattlePassRewardMessage>([&](auto&) { ++requests; }, Subscriptions);

    // the client believes in points that he doesn't have
    for (int attempt = 1; attempt <= 2; ++attempt)
    {
        StateOf<BattlePassState>().Value()->Points = 400;
        PublishMessage<PreviousSeasonLootShownMessage>(); // announces the state
        PublishMessage<RewardItemSelected>({BattlePassSeasonConfigExtensions::ToStageList(Pass())[4].FreeReward});
        EXPECT_EQ(requests, attempt);
        PlayUntil([] { return Pass().Points == 220; });
        PlayUntil([] { return Shows("did not accept"); });
    }
}

}
