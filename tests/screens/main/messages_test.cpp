#include "app/meta/meta_tutorial_flag.h"
#include "meta/battle_pass/battle_pass_messages.h"
#include "meta/states/battle_pass_state.h"
#include "screens/main/messages/meta_user_message_queue.h"
#include "screens/main/messages/rate_us_view.h"
#include "screens/main/view_utils.h"
#include "screens/meta_access.h"
#include "telemetry/client/client_statistics_emitter_facade.h"
#include "tests/screens/main/main_screen_test.h"
#include "ui/modals/modal_manager.h"

namespace App::Client::Meta::Views
{

using namespace Lib::Engine;
using namespace Routes;
using Mechanic::Matching::Model::MatchingState;
using UI::ModalWindows::ModalManager;

using MessagesTest = MainScreenTest;

TEST_F(MessagesTest, TasksRunInTurnAndOnlyOnTheMainScreen)
{
    GoTo<MetaMainRoute>(true);
    Seek(MatchingState::WaitingForBattle);
    auto& queue = *MakeNode("Queue").AddComponent<MetaUserMessageQueue>();
    std::string ran;
    const auto add = [&](char name, std::function<void()> action) {
        queue.AddTask([&ran, name, action]() -> Fiber {
            ran += name;
            co_await NextFrame();
            action();
        });
    };
    add('a', GoTo<MetaFriendsRoute>);
    add('b', [] { throw InvalidOperationError("This task fails."); });
    add('c', [] { ModalManager::Instance().RestrictAllowedPopupsTo({}); });
    add('d', [] {});

    const struct
    {
        std::function<void()> Change;
        const char* Ran;
    } steps[] = {
        {[] {}, ""}, // that route has started a battle
        {GoTo<MetaMainRoute>, ""},
        {[] { Seek(MatchingState::ReadyToMatching); }, "a"},
        {GoTo<MetaMainRoute>, "abc"},
        {GoTo<MetaMainRoute>, "abc"},
        {[] { ModalManager::Instance().RemoveAllRestrictions(); }, "abc"},
        {GoTo<MetaStoreRoute>, "abc"},
        {GoTo<MetaMainRoute>, "abcd"},
        {GoTo<MetaMainRoute>, "abcd"},
    };
    for (auto& step : steps)
    {
        step.Change();
        RunFor(3); // the league doesn't answer here
        EXPECT_EQ(ran, step.Ran) << "step " << &step - steps;
    }
    EXPECT_EQ(std::ranges::count_if(Log.Lines(), [](auto& line) { return line.contains("This task fails."); }), 1);
}

TEST_F(MessagesTest, NothingOpensOverHisFirstFilms)
{
    IS_TUTORIAL_FINISHED.SetValue(true);
    EXPECT_TRUE(ViewUtils::MayInterrupt());
    Tap("Matching/Battle");
    EXPECT_FALSE(ViewUtils::MayInterrupt());
    PressBackKey();
    EXPECT_TRUE(ViewUtils::MayInterrupt());
}

TEST_F(MessagesTest, ASeasonThatEndsWhileTheMenusAreOpenIsTold)
{
    int told = 0;
    Unsubscriber listening;
    HearMessage<Mechanic::BattlePass::Messages::PreviousSeasonLootShownMessage>([&](auto&) { ++told; }, listening);
    Set<States::BattlePassState>(
        [](auto& state) { state->PreviousSeasonLoot = {{"soft", Mechanic::Meta::Models::LootItemType::Currency, 5}}; });
    RunFor(3);
    EXPECT_EQ(told, 1);
}

TEST_F(MessagesTest, WhoGoesOnToAnotherScreenIsAskedForARatingOnce)
{
    auto& app = ClientApp::Instance();
    dynamic_cast<Shared::ABTesting::ABTestingContext&>(app.ABTestingFlags()).SetFlags({"RateUs_target"});
    for (int battles = 0; battles < 10; ++battles)
        app.ClientStatistics().LocalStatistics.SetLastBattleResultPlace(10);

    StartFiber(*FindFirst<MetaUserMessageQueue>(), ShowRateUsViewIfNeededAsync());
    GoTo<MetaLeagueRoute>();
    RunFor(1);
    EXPECT_EQ(Route(), "MetaRateUsRoute");
    PressBackKey();
    EXPECT_EQ(Route(), "MetaLeagueRoute");
    GoTo<MetaMainRoute>();
    RunFor(1);
    EXPECT_EQ(Route(), "MetaMainRoute");
}

TEST_F(MessagesTest, ARatingsWaitEndsWithItsScreen)
{
    // the second time the wait ends while the screen fades out
    for (double seconds : {0.3, 0.9})
    {
        GoTo<MetaRateUsRoute>();
        RunFor(0.5);
        EXPECT_TRUE(Tap("RateUs/Star4"));
        EXPECT_FALSE(Tap("RateUs/Star5"));
        RunFor(seconds);
        GoTo<MetaFriendsRoute>();
        RunFor(2);
        EXPECT_EQ(Route(), "MetaFriendsRoute");
    }
}

}
