#include "app/meta/client_meta_host.h"
#include "net/battle/protocol/events/result_events.h"
#include "net/battle/protocol/events/state_events.h"
#include "net/battle/protocol/events/world_events.h"
#include "tests/client/battle/world/scripted_battle.h"
#include "ui/modals/message_views.h"

namespace Mechanic::Battle::Impl::Client
{

using namespace Lib::Engine::UI::ModalWindows;
using Outcome = Model::BattlePlayerFinishData::MatchResult;

class BattleEnds : public ScriptedBattle
{
protected:
    void Lose(int times)
    {
        while (times-- > 0)
            Lines.back()->OnDisconnect.Raise();
    }

    void Connect() { Lines.back()->OnConnect.Raise(); }
    void Tell(PlayerBattleState state) { Send(BattleStateEvent(state)); }

    void Finish(Outcome outcome)
    {
        BattleResultEvent result;
        result.PlayerFinishData.Place = 3;
        result.PlayerFinishData.Outcome = outcome;
        Send(result);
    }

    std::string Describe()
    {
        static constexpr const char* stages[] = {"deployment", "battle", "results", "tutorial"};
        auto& modals = ModalManager::Instance();

        std::string text = stages[int(Facade->BattleScope().State().CurrentStage)];
        text += Format(", line {0} {1}", Lines.size(), Facade->IsConnected() ? "open" : "closed");
        if (Facade->GetScope<App::Client::Shared::Scopes::ReconnectState>()->State().IsReconnecting)
            text += ", reconnecting";
        if (modals.HasSettingShownOrInQueue<InformPopupModalView::ReconnectingSetting>())
            text += ", popup";
        if (modals.HasSettingShownOrInQueue<SimpleModalView::ServerNotFoundSetting>())
            text += ", message";
        if (!ECS::World::Default())
            text += Camera ? ", no world" : ", no world or camera";
        return Transitions.empty() ? text : text + ", " + Transitions;
    }

    void Wait() { Run(200); }
};

TEST_F(BattleEnds, ConnectionsAreLostAndBattlesEnd)
{
    using enum PlayerBattleState;
    struct
    {
        std::function<void()> Happen;
        const char* Then;
    } cases[] = {
        {[&] { Tell(Deployment); }, "deployment, line 1 open"},
        {[&] { Tell(Active), Tell(Dying); }, "battle, line 1 open"},

        {[&] { Lose(1); }, "deployment, line 2 open, reconnecting, popup"},
        {[&] { Lose(5), Connect(); }, "deployment, line 6 open"},
        {[&] { Lose(5), Connect(), Lose(5); }, "deployment, line 11 open, reconnecting, popup"},
        {[&] { Listen(), Lose(6); }, "deployment, line 6 closed, reconnecting, message"},
        {[&] { Listen(), Lose(6), Wait(), AModalSetting::Hide<SimpleModalView::ServerNotFoundSetting>(); },
         "deployment, line 6 closed, reconnecting, menus"},

        {[&] { Listen(), Tell(None); }, "deployment, line 1 closed, menus"},
        {[&] { Tell(None); }, "deployment, line 1 closed"},
        {[&] { Listen(), Tell(Active), Tell(None); }, "battle, line 1 closed, message"},
        {[&] { Tell(None), Wait(), Listen(); }, "deployment, line 1 closed, menus"},

        {[&] { Listen(), Finish(Outcome::Won); }, "results, line 1 closed, no world or camera"},
        {[&] { Listen(), Finish(Outcome::Tutorial), Facade->BattleScope().ShowMatchRewards(); },
         "tutorial, line 1 closed, no world, menus with place 3"},

        // two ends in one frame, and what is still on its way
        {[&] {
             Tick({Fighter(Me), Actor(7)});
             auto late = Snapshot({Actor(8)});
             Finish(Outcome::KilledByMob), Facade->Dispose(), Wait();
             auto& scope = Facade->BattleScope();
             scope.HandleSnapshot(late, 9), scope.OnReconnect(), scope.HandleBattleState(Active);
         },
         "results, line 1 closed, no world or camera"},
    };
    for (auto& c : cases)
    {
        ModalManager::Instance().HideAll();
        Begin();
        c.Happen();
        Wait();
        EXPECT_EQ(Describe(), c.Then) << &c - cases;
    }
}

// A squad has no "Battle" to press, so the menus must not take him for one who has left.
TEST_F(BattleEnds, WhoseLineIsLostForGoodIsLedBackToHisSquadsBattle)
{
    const Model::BattleSettings settings{.MonsterToPreloadCount{{{{}, 1}}}, .CardsToPreloadCount{{{{}, 1}}}};
    auto& left = App::Client::Meta::ClientMetaHost::Instance().LastBattle;
    for (int size : {1, 2})
    {
        TeamSize = size;
        Begin();
        Facade->BattleScope().HandleBattleSettings(settings); // he had got there
        left = "b1";
        Reconnection->OnAbandoned.Raise();
        EXPECT_EQ(left, size == 1 ? "b1" : "");
    }
}

TEST_F(BattleEnds, AConnectionThatWasLostBeforeTheFirstAnswerAsksAgain)
{
    Open();
    Listen();
    Lose(1), Connect();
    EXPECT_EQ(Lines.back()->Calls, "BattleInvalidateCall ");
}

TEST_F(BattleEnds, ASelectionAsksForItsAnswer)
{
    Listen();
    Facade->SelectStartPosition(4);
    EXPECT_EQ(Lines.back()->Calls, "BattleInvalidateCall BattleSelectPositionCall BattleStartPositionsCall ");
}

TEST_F(BattleEnds, AStartThatWasLostWithItsLineIsChosenAnew)
{
    Listen();
    Facade->SelectStartPosition(4);
    Facade->ConfirmStartPosition();
    Lose(1), Connect();
    Lines.back()->Calls.clear();
    Tell(PlayerBattleState::Deployment);
    EXPECT_EQ(Lines.back()->Calls, "BattleSelectPositionCall BattleConfirmPositionCall ");
}

}
