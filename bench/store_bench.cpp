// The bars of the shop: the real client against the program `meta_server`.

#include "bench/screen_bars.h"
#include "engine/base/wall_clock.h"
#include "tests/support/own_folders.h"

namespace
{

using namespace RealClient;
using namespace App::Client::Meta;

void OpenShop() { MetaFacade::Current().Router.GoTo(std::make_shared<Routes::MetaStoreRoute>()); }

// Countdowns tick by the wall clock, and a screen is at rest between two ticks.
void StopWallClock()
{
    static const auto now = DateTime::UtcNow();
    WallClock::SetSource([] { return now; });
}

}

int main()
{
    const OwnFolders folders;
    const MetaServerProgram server(folders.Root, "tests/meta/shopper.json");
    StartClient(
        {"--metaIp", "127.0.0.1", "--metaPort", server.Port, "--playerGuid", "00000039-0000-4000-8000-000000000001"});
    Screen::Width = 1920;
    Screen::Height = 1080;
    LeaveOutDrawing(true);
    EnterMenus();
    const Answers answers;
    StopWallClock();

    OpenShop();
    MeasureAtRest("the shop", answers);

    MeasureVisits({{"shop", OpenShop}});

    RequestQuit();
    RunLoop();
    return allHold ? 0 : 1;
}
