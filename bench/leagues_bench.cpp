// The bars of the ladder and the leaderboard: the real client against the program `meta_server`.

#include "bench/screen_bars.h"
#include "engine/ui/lists/list_adapter.h"
#include "screens/leagues/ladder/meta_league_model.h"
#include "screens/meta_access.h"
#include "tests/support/own_folders.h"
#include "ui/loop_scroll/loop_scroll_rect.h"

namespace
{

using namespace RealClient;
using namespace App::Client::Meta;

void OpenLadder()
{
    MetaFacade::Current().Router.GoTo(std::make_shared<Routes::MetaLeagueRoute>());
    Views::PublishMessage<Views::MetaLeagueShowLeagueMessage>({"mage"});
}

void OpenLeaderboard() { MetaFacade::Current().Router.GoTo(std::make_shared<Routes::MetaLeaderboardRoute>()); }

// to the end and back, twice: the first time warms up
double NodesMadeBy(const std::function<void(int frame)>& fling)
{
    double before = 0;
    for (int round = 0; round < 2; ++round)
    {
        before = Census()["nodes"];
        for (int frame = 0; frame < 240; ++frame, PlayFrame())
            fling(frame);
    }
    return Census()["nodes"] - before;
}

}

int main()
{
    const OwnFolders folders;
    const MetaServerProgram server(folders.Root, "tests/meta/crowd.json");
    StartClient(
        {"--metaIp", "127.0.0.1", "--metaPort", server.Port, "--playerGuid", "00000003-0000-4000-8000-000000000901"});
    Screen::Width = 1920;
    Screen::Height = 1080;
    LeaveOutDrawing(true);
    EnterMenus();
    const Answers answers;

    OpenLadder();
    MeasureAtRest("the ladder", answers);
    auto& strip = *FindFirst<UI::LoopScroll::LoopHorizontalScrollRect>();
    Bar("flinging the strip: new nodes",
        NodesMadeBy([&](int frame) { strip.SetVelocity({frame < 120 ? -2400.f : 2400.f, 0}); }), 0);

    OpenLeaderboard();
    MeasureAtRest("the leaderboard", answers);
    auto& rows = *FindFirst<ListAdapter>();
    Bar("flinging 100 rows: new nodes",
        NodesMadeBy([&](int frame) { rows.SetPosition(1 - std::abs(frame - 120) / 120.0); }), 0);

    MeasureVisits({{"ladder", OpenLadder}, {"leaderboard", OpenLeaderboard}});

    RequestQuit();
    RunLoop();
    return allHold ? 0 : 1;
}
