#include "app/client/async_resource_state.h"
#include "engine/scene/copying.h"
#include "meta/matching/matching_messages.h"
#include "meta/squads/squad_messages.h"
#include "meta/states/matching_info_state.h"
#include "meta/states/squad_state.h"
#include "screens/main/matching/download_progress_panel_component.h"
#include "screens/main/view_utils.h"
#include "tests/screens/main/main_screen_test.h"
#include "ui/modals/modal_manager.h"

namespace App::Client::Meta
{

using namespace Lib::Engine;
using namespace Mechanic::Matching::Messages;
using namespace Mechanic::Squads::Impl::Messages;
using namespace States;
using Mechanic::Friends::Model::SquadStatus;
using Mechanic::Matching::Model::MatchingState;
using UI::ModalWindows::ModalManager;

class MatchingPanelTest : public MainScreenTest
{
protected:
    struct Squad
    {
        SquadStatus Own;
        SquadStatus Whole = SquadStatus::NotReady;
        bool HasPlayer = true;
    };

    struct Download final : LoadOperation
    {
        void Start() {}
        using LoadOperation::Finish;
    };

    const std::shared_ptr<std::string> Sent = std::make_shared<std::string>();

    MatchingPanelTest()
    {
        auto& bus = Lib::Basis::MessagePubSub::Instance();
        bus.Subscribe<EnqueueUserToMatchMessage>([sent = Sent](auto&) { *sent += "Enqueue"; });
        bus.Subscribe<DequeueUserFromMatchingMessage>([sent = Sent](auto&) { *sent += "Dequeue"; });
        bus.Subscribe<UpdateSquadPlayerStatusCommand>(
            [sent = Sent](auto& command) { *sent += Format("{0}", command.PlayerStatus); });
        bus.Subscribe<ChooseSquadModeCommand>(
            [sent = Sent](auto& command) { *sent += Format("Size {0}", command.NewCapacity); });
    }

    static void SetService(MatchingState state)
    {
        Set<MatchingInfoState>([=](auto& info) { info->State = state; });
    }

    static void SetSquad(std::optional<Squad> squad)
    {
        Set<SquadState>([=](auto& state) {
            state = squad ? std::make_shared<SquadState>(Guid(), squad->Whole, 2) : nullptr;
            if (!squad)
                return;
            auto& member = state->Members.emplace_back();
            member.Uuid = squad->HasPlayer ? ClientApp::Instance().ProfileGuid() : Guid::New();
            member.StatusInSquad = squad->Own;
        });
    }

    static void SetDownload(LoadStatus status)
    {
        const auto download = StartLoad<Download>();
        if (status != LoadStatus::None)
            download->Finish(status, {});
        Publish(ClientApp::Instance().GetStateProperty<Shared::States::AsyncResourceState>(),
                [&](auto& state) { state->BattleLoadHandle = PendingLoad<>(download); });
    }

    // the panels that are shown, and their buttons that take taps
    static std::string Shown()
    {
        RunFor(1.2);
        std::string shown;
        for (std::string panel : {"Lobby", "Waiting", "Queue", "Error"})
        {
            auto& node = Node("Matching/" + panel);
            std::vector<Button*> buttons;
            node.FindComponentsBelow(buttons);
            shown += node.IsActive() ? panel + ":" : "";
            for (auto* button : buttons)
                shown += button->TakesInput() ? " " + button->Name() : "";
        }
        return shown;
    }
};

TEST_F(MatchingPanelTest, ShowsTheStateAndAsksForTheNextOne)
{
    using enum MatchingState;
    using enum SquadStatus;
    constexpr auto done = LoadStatus::Succeeded, running = LoadStatus::None, failed = LoadStatus::Failed;
    const struct
    {
        MatchingState Service;
        std::optional<MatchingPanelTest::Squad> Squad;
        LoadStatus Download;
        const char* Shown;
        const char* Tapped; // twice; without one, the back key is pressed
        const char* Sent;
        bool OpensWindow = false;
    } cases[] = {
        {ReadyToMatching, {}, done, "Lobby: Size Battle", "Lobby/Battle", "EnqueueEnqueue"},
        {RequestedMatching, {}, done, "Queue: Cancel", nullptr, "Dequeue"},
        // the request came to nothing
        {ReadyToMatching, {}, done, "Lobby: Size Battle", "Lobby/Battle", "EnqueueEnqueue"},
        {WaitingForBattle, {}, done, "Queue: Cancel", "Queue/Cancel", "DequeueDequeue"},
        {LeaveFailed, {}, done, "Error:", "Error/Reset", ""},
        {WaitingForBattle, {}, done, "Queue: Cancel", nullptr, "Dequeue"},
        {JoinFailed, {}, done, "Error:", nullptr, "", true},
        {FatalError, {}, done, "Error: Reset", "Error/Reset", ""},
        {InActiveBattle, {}, done, "Lobby: Size", "Lobby/Battle", ""},
        {ReadyToMatching, {}, running, "Lobby: Size Cover", "Lobby/Cover", "", true},
        {ReadyToMatching, {}, failed, "Lobby: Size Cover", "Lobby/Cover", "", true},
        {ReadyToMatching, {}, done, "Lobby: Size Battle", "Lobby/Battle", "EnqueueEnqueue"},

        {NoAvailableServers, Squad{NotReady}, done, "Lobby: Size Leave Ready", "Lobby/Ready", "ReadyReady"},
        {None, Squad{Ready}, done, "Waiting: Cancel", "Waiting/Cancel", "NotReadyNotReady"},
        {None, Squad{Ready, InQueue}, done, "Queue: Cancel", nullptr, "NotReady"},
        {InActiveBattle, Squad{NotReady}, done, "Lobby: Size Leave Ready", nullptr, "", true},
        {WaitingForBattle, Squad{Ready, NotReady, false}, done, "Queue: Cancel", "Queue/Cancel", "DequeueDequeue"},
        {None, {}, done, "Lobby: Size Battle", "Lobby/Battle", "EnqueueEnqueue"},
    };
    for (auto download = done; auto& c : cases)
    {
        SCOPED_TRACE(&c - cases);
        if (std::exchange(download, c.Download) != c.Download)
            SetDownload(c.Download);
        SetService(c.Service);
        SetSquad(c.Squad);
        EXPECT_EQ(Shown(), c.Shown);
        // messages wait as long as no button offers him a battle, or one is found
        const auto isOffered = [&](const char* button) { return std::string_view(c.Shown).contains(button); };
        EXPECT_EQ(Views::ViewUtils::SeeksBattle(),
                  c.Service == InActiveBattle ||
                      std::ranges::none_of(std::array{"Battle", "Ready", "Cover", "Reset"}, isOffered));

        Sent->clear();
        for (int time = 0; time < (c.Tapped ? 2 : 1); ++time)
            c.Tapped ? void(Tap(std::string("Matching/") + c.Tapped)) : PressBackKey();
        EXPECT_EQ(*Sent, c.Sent);
        EXPECT_EQ(ModalManager::Instance().HasAnySettingShownOrInQueue(), c.OpensWindow);
        ModalManager::Instance().HideAll();
    }
}

TEST_F(MatchingPanelTest, NobodyWaitsForADownloadThatHadEndedBeforeHisScreenCame)
{
    SetDownload(LoadStatus::Succeeded);
    auto& old = Part<Views::DownloadProgressPanelComponent>("Matching/Download");
    EXPECT_FALSE(Instantiate(old, old.Node().Parent().Get()).IsInProgress());
}

TEST_F(MatchingPanelTest, CountsWholeSecondsAndBlocksButtonsWhileQueued)
{
    SetService(MatchingState::WaitingForBattle);
    RunFor(61.9);
    EXPECT_TRUE(Shows("01 : 01"));

    Tap("MainScreen/Armor");
    EXPECT_EQ(Route(), "MetaMainRoute");
    EXPECT_TRUE(ModalManager::Instance().HasAnySettingShownOrInQueue());

    SetService(MatchingState::FatalError);
    Tap("MainScreen/Armor");
    EXPECT_EQ(Route(), "MetaInventoryRoute");
}

TEST_F(MatchingPanelTest, ARouteQueuesOnlyOnce)
{
    GoTo<Routes::MetaMainRoute>(true);
    GoTo<Routes::MetaFriendsRoute>();
    MetaFacade::Current().Router.GoToPrevious({});
    EXPECT_EQ(*Sent, "Enqueue");

    GoTo<Routes::MetaMainRoute>(true);
    EXPECT_EQ(*Sent, "EnqueueEnqueue");
}

TEST_F(MatchingPanelTest, OnlyAcceptingChangesTheSquadsSize)
{
    for (auto* way : {"ModalManager/Close", "ModalManager/Accept"})
        for (auto* button : {"Matching/Size", "ModalManager/Trio", way})
        {
            EXPECT_TRUE(Tap(button)) << button;
            RunFor(0.5);
        }
    EXPECT_EQ(*Sent, "Size 3");
}

}
