#include "app/meta/meta_tutorial_flag.h"
#include "config/game_config/game_config.h"
#include "core/bus/app_messages.h"
#include "engine/base/random.h"
#include "engine/base/rect_math.h"
#include "engine/device/screen.h"
#include "engine/loop/clock.h"
#include "engine/scene/rect_transform.h"
#include "engine/ui/canvas/canvas.h"
#include "engine/ui/canvas/placed_graphics.h"
#include "meta/states/inventory_state.h"
#include "meta/states/league_state.h"
#include "meta/states/matching_info_state.h"
#include "meta/states/player_profile_state.h"
#include "screens/inventory/list/item_cards.h"
#include "screens/meta_access.h"
#include "screens/social/guide/meta_tutorial.h"
#include "screens/social/guide/tutorial_view.h"
#include "tests/screens/main/main_screen_test.h"
#include "ui/modals/modal_manager.h"

namespace App::Client::Meta::Views
{

using namespace Lib::Engine;
using Mechanic::Matching::Model::MatchingState;
using Mechanic::Profile::Model::TutorialScriptState;

class GuideTest : public MainScreenTest
{
protected:
    static constexpr std::array Order = {TutorialScript::Battle, TutorialScript::Items, TutorialScript::League,
                                         TutorialScript::Finish};
    static constexpr std::string_view Letters = " iscx-"; // None, Inited, Started, Completed, Interrupted, Cancelled

    static auto& Data() { return MetaFacade::Current().PrivateMetaDataHolder(); }

    static void SetKnownAccount(int points)
    {
        Set<States::PlayerProfileState>([](auto& state) { state->CurrentBattleScenario = "default"; });
        Set<States::LeagueState>([=](auto& state) {
            States::LeagueState::State overall;
            overall.MaxPoints = overall.CurrentPoints = points;
            state->PlayerClassToState.Set("", overall);
            state->PlayerClassToState.Set("melee", {});
        });
    }

    // A new stay in the menus, with a letter for each script's state.
    static void Begin(std::string_view states, bool isFinished = false)
    {
        auto& guide = FindFirst<MetaTutorial>()->Node();
        guide.SetActive(false);
        IS_TUTORIAL_FINISHED.SetValue(isFinished);
        Data().UpdateMetaData([&](auto& data) {
            for (std::size_t i = 0; i < Order.size(); ++i)
                data.TutorialState.SetScriptState(Order[i], TutorialScriptState(Letters.find(states[i])));
        });
        Set<States::MatchingInfoState>([](auto& state) { state->State = MatchingState::ReadyToMatching; });
        guide.SetActive(true);
        RunFor(0.5);
    }

    static std::string ScriptStates()
    {
        std::string letters;
        for (auto script : Order)
            letters += Letters[std::size_t(Data().MetaData().Value()->TutorialState.GetState(script))];
        return letters;
    }

    // as a finger does: whatever is on top there gets it
    static void TapAt(const Vector2& pixel)
    {
        const auto hit = TopmostHit(pixel);
        const auto button = hit ? hit->Node().FindComponentAbove<Button>() : nullptr;
        if (button && button->TakesInput())
            button->Click();
    }

    static std::string Focused() { return FindFirst<TutorialFocus>()->Target().value_or(""); }
};

TEST_F(GuideTest, EachStayRunsTheNextScriptAndAnInterruptionEndsThemAll)
{
    SetKnownAccount(0);

    const auto nothing = [] {};
    const auto matching = [](MatchingState next) {
        return [next] { Set<States::MatchingInfoState>([next](auto& state) { state->State = next; }); };
    };
    const auto app = [](AppClosedStatusMessage::State state) {
        return [state] { PublishMessage<AppClosedStatusMessage>(AppClosedStatusMessage(state)); };
    };
    const struct
    {
        const char* Before;
        std::function<void()> Event;
        const char* After;
        bool IsFinished;
        const char* Focused;
    } cases[] = {
        {"iiii", nothing, "siii", false, "ButtonStartBattle"},
        {"ccii", nothing, "ccii", false, ""}, // the league has no gift for him yet
        {"ccci", nothing, "cccs", false, "FinishTutorialButton"},
        {"cccc", nothing, "cccc", false, ""},
        {"x---", nothing, "x---", false, ""},
        {"csii", nothing, "csii", false, "DailyLootbox"}, // the last stay ended without a word
        {"iiii", [] { Tap("Matching/Battle"); }, "ciii", false, "LookingForBattleTimer"},
        {"iiii",
         [=] {
             Tap("Matching/Battle");
             matching(MatchingState::JoinFailed)();
             RunFor(0.1);
             matching(MatchingState::ReadyToMatching)();
         },
         "siii", false, "ButtonStartBattle"},
        {"iiii", matching(MatchingState::NoAvailableServers), "x---", true, "FinishTutorialButton"},
        {"cccc", matching(MatchingState::NoAvailableServers), "cccc", false, ""},
        {"iiii", app(AppClosedStatusMessage::State::Closed), "x---", true, ""},
        {"iiii", app(AppClosedStatusMessage::State::Paused), "siii", false, "ButtonStartBattle"},
    };
    for (auto& c : cases)
    {
        SCOPED_TRACE(&c - cases);
        Begin(c.Before);
        c.Event();
        RunFor(0.5);
        EXPECT_EQ(ScriptStates(), c.After);
        EXPECT_EQ(IS_TUTORIAL_FINISHED.Value(), c.IsFinished);
        EXPECT_EQ(Focused(), c.Focused);
        // nothing else covers what he reads
        EXPECT_EQ(UI::ModalWindows::ModalManager::Instance().IsPopupAllowed(typeid(*this)), Focused().empty());
    }
}

TEST_F(GuideTest, ASecondAccountOfTheDeviceIsGuidedAsTheFirst)
{
    SetKnownAccount(0);
    Begin("iiii", true);
    Tap("Matching/Battle");
    RunFor(0.5);
    EXPECT_EQ(Focused(), "LookingForBattleTimer");
    EXPECT_FALSE(TutorialView::ShouldStart());
}

TEST_F(GuideTest, TheFingerPointsAtNoDeadButton)
{
    SetKnownAccount(0);
    Begin("iiii");
    for (const bool isAlive : {true, false, true})
    {
        Part<Button>("Matching/Battle").SetInteractable(isAlive);
        RunFor(0.1);
        EXPECT_EQ(static_cast<bool>(FindFirst<TutorialPointer>()), isAlive);
    }
}

TEST_F(GuideTest, AnArmorRowIsPointedAtAndTakesTheTap)
{
    GoTo<Routes::MetaInventoryRoute>();
    RunFor(1);
    auto& row = FindFirst<ItemInfoBlockView>()->Node();
    FindFirst<TutorialFocus>()->SetTarget(row.FindComponent<TutorialUITarget>()->TutorialName());
    RunFor(0.1);
    EXPECT_TRUE(FindFirst<TutorialPointer>());
    EXPECT_TRUE(row.FindComponent<Button>()->TakesInput());
    FindFirst<TutorialFocus>()->SetTarget(std::nullopt);
}

TEST_F(GuideTest, TheFocusFollowsWhoeverHasTheName)
{
    auto& focus = *FindFirst<TutorialFocus>();
    auto& parent = *FindNode("Screens");
    const auto add = [&](std::string name) {
        auto& node = MakeNode(name, &parent);
        node.AddComponent<RectTransform>();
        TutorialUITarget::On(node).SetTutorialName(std::move(name));
        return &node;
    };
    focus.SetTarget("goal");

    SceneNode* goal = nullptr;
    SceneNode* other = nullptr;
    const struct
    {
        const char* What;
        std::function<void()> Event;
        std::function<SceneNode*()> Lifted; // the one that is in front then
    } steps[] = {
        {"nobody has it", [&] { other = add("other"); }, [] { return nullptr; }},
        {"it comes late", [&] { goal = add("goal"); }, [&] { return goal; }},
        {"it goes", [&] { goal->SetActive(false); }, [] { return nullptr; }},
        {"it returns", [&] { goal->SetActive(true); }, [&] { return goal; }},
        {"a cell that is reused", [&] { goal->SetActive(false), goal->SetActive(true); }, [&] { return goal; }},
        {"it is renamed", [&] { TutorialUITarget::On(*goal).SetTutorialName("old"); }, [] { return nullptr; }},
        {"another gets its name", [&] { TutorialUITarget::On(*other).SetTutorialName("goal"); }, [&] { return other; }},
        {"it is destroyed", [&] { Destroy(*other); }, [] { return nullptr; }},
    };
    for (auto& step : steps)
    {
        step.Event();
        RunFor(0.1);
        EXPECT_EQ(focus.HoldsTarget(), step.Lifted() != nullptr) << step.What;
        for (auto* node : {goal, other})
            if (node && step.What != std::string_view("it is destroyed"))
                EXPECT_EQ(static_cast<bool>(node->FindComponent<Canvas>()), node == step.Lifted()) << step.What;
    }
    focus.SetTarget(std::nullopt);
}

// No request is ever answered here, and each stay may end without a word.
TEST_F(GuideTest, ItEndsWhateverIsPressedAndNeverHoldsAPlayerForLong)
{
    constexpr float step = 0.25;
    Screen::Width = Screen::FirstWidth;
    Screen::Height = Screen::FirstHeight;
    SetKnownAccount(100);
    auto& league = CurrentConfig().MetaTutorialConfig->LeagueTutorial;
    const auto owned = StateOf<States::InventoryState>().Value()->Inventory->Classes.Available().back().Config;

    for (int seed = 1; seed <= 4; ++seed)
    {
        SCOPED_TRACE(seed);
        RandomStream random(seed);
        league.Class = seed == 4 ? const_cast<Configs::PlayerClassConfig*>(owned) : nullptr;

        std::string states = "iiii";
        for (int stay = 0; stay < 8 && states.find_first_of("is") != std::string::npos; ++stay)
        {
            GoTo<Routes::MetaMainRoute>();
            Begin(states);
            auto& focus = *FindFirst<TutorialFocus>();
            const int frames = random.Next(100, 1000);
            double free = Clock::Now(); // the last moment without a panel, or with a target
            for (int frame = 0; frame < frames; ++frame)
            {
                RunFrame(step);
                if (!focus.IsBlocking() || focus.HoldsTarget())
                    free = Clock::Now();
                ASSERT_LE(Clock::Now() - free, MetaTutorial::LONGEST_WAIT + 1) << "for " << Focused();

                const int what = random.Next(0, 12);
                if (what == 0)
                    PressBackKey();
                else if (what < 4)
                    TapAt({random.NextDouble() * Screen::Width, random.NextDouble() * Screen::Height});
                else if (const auto target = what == 4 ? TutorialFocus::FindTarget(Focused()) : nullptr)
                    TapAt(CenterOf(FindRect(target->Node())->WorldRect()));
            }
            states = ScriptStates();
        }
        EXPECT_EQ(states.find_first_of("is"), std::string::npos) << states;
    }
    league.Class = nullptr;
}

}
