// Round after round of a match and the menus in one client, on the real map and against the program `meta_server`:
//
//     rounds_trial [--rounds N]
//
// 30 unless given. In each he fights, falls, reads his result and visits the screens. From the third round on nothing
// may grow: lists keep some more cells after one visit than after another, so the most of the later half counts against
// that of the earlier. It is no part of bench/bars: it takes some ten minutes.

#include "bench/menu_client.h"
#include "client/battle/facade/battle_facade.h"
#include "core/basis/command_line_parser.h"
#include "engine/tween/tween_statistics.h"
#include "screens/social/chat/chat_presenter.h"
#include "tests/support/own_folders.h"
#include "tests/support/rehearsal/stage.h"

namespace
{

using namespace RealClient;
using namespace App::Client::Meta;
using App::Client::Battle::BattleFacade;
using Rehearsal::Stage;
using UI::Routing::RoutePtr;

constexpr double Haste = 4;

// with what only a drawn frame makes
void Look(double seconds)
{
    LeaveOutDrawing(false);
    Rest(seconds);
    LeaveOutDrawing(true);
}

void AwaitMenus()
{
    PlayUntil([] { return Stage::ObstacleToOpening().empty() && !UI::ModalWindows::LoadingScreenView::IsShown(); },
              Haste);
}

void PlayMatch()
{
    Stage stage({});
    PlayUntil([&] { return stage.Obstacle().empty(); }, Haste);
    stage.AddFighter("foe", {}, {3, 0});
    stage.AddActor("boar", "Boar", {0, 3}, true);
    stage.AddLoot("IronHelmet", {4, 0});
    stage.Cast(Stage::Me, "ShortSword", {1, 0}, 0.2);
    Look(1);

    stage.Strike(Stage::Me, "foe");
    auto& battle = *BattleFacade::Find();
    PlayUntil([&] { return battle.BattleScope().State().BattleFinishData != nullptr; }, Haste);
    Look(1);
    battle.TransitionToMeta(false);
    AwaitMenus();
}

void VisitScreens()
{
    using namespace Routes;
    Look(0.5); // the match's reward
    for (const RoutePtr& route : std::initializer_list<RoutePtr>{
             std::make_shared<MetaStoreRoute>(), std::make_shared<MetaInventoryRoute>(),
             std::make_shared<MetaClassSelectionRoute>(), std::make_shared<MetaLeagueRoute>(),
             std::make_shared<MetaLeaderboardRoute>(), std::make_shared<MetaMicroLeaguesRoute>(),
             std::make_shared<MetaBattlePassRoute>(),
             std::make_shared<MetaBattlePassRoute>(std::make_shared<MetaBattlePassRoute::Tasks>()),
             std::make_shared<MetaProfileRoute>(), std::make_shared<MetaFriendsRoute>(),
             std::make_shared<MetaZarvikopediaRoute>()})
    {
        MetaFacade::Current().Router.GoTo(route);
        Look(1); // lists fill over some frames, and stay as they are left
    }
    MetaFacade::Current().Router.GoToDefault({});
    UI::ModalWindows::ShowModal<Views::Chat::ChatModalSetting>();
    Look(0.3);
    UI::ModalWindows::ModalManager::Instance().HideAll();
    Rest();
    Look(0.5); // the graphics library lets go of some things with the next frames only
    FinishDrawing();
}

std::map<std::string, double> PlayRound()
{
    PlayMatch();
    VisitScreens();
    auto counts = Census();
    counts["tweens"] = LiveTweenCount();
    counts["megabytes on the heap"] = HeapMegabytes();
    return counts;
}

bool PlayRounds(unsigned rounds)
{
    std::map<std::string, double> early, late;
    for (unsigned round = 1; round <= rounds; ++round)
    {
        std::printf("round %2u:", round);
        for (auto& [name, count] : PlayRound())
        {
            std::printf(" %.6g %s;", count, name.c_str());
            auto& most = (round <= (rounds + 3) / 2 ? early : late)[name];
            if (round >= 3)
                most = std::max(most, count);
        }
        std::puts("");
        std::fflush(stdout);
    }

    bool holds = true;
    for (auto& [name, count] : late)
        holds &=
            PrintBar(Format("{0}: the most in the later rounds, above that in those from the third on", name).c_str(),
                     count - early.at(name), name.starts_with("megabytes") ? 3 : 0);
    return holds;
}

}

int main(int count, char** arguments)
{
    SetArguments(count, arguments);
    const auto rounds = Lib::Basis::CommandLineParser::GetUIntArgumentValue("--rounds").value_or(30);

    const OwnFolders folders;
    const MetaServerProgram server(folders.Root);
    StartClient(
        {"--metaIp", "127.0.0.1", "--metaPort", server.Port, "--playerGuid", "00000001-0000-4000-8000-000000000001"});
    LeaveOutDrawing(true);
    EnterMenus();
    const bool holds = PlayRounds(rounds);

    RequestQuit();
    RunLoop();
    return holds ? 0 : 1;
}
