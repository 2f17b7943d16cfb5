#pragma once

// The bars that all screens of the menus have.

#include "bench/menu_client.h"
#include "engine/tween/tween_statistics.h"
#include "engine/ui/canvas/canvas_statistics.h"
#include "tests/support/own_folders.h"

namespace RealClient
{

// names, and what opens them
using ScreenList = std::vector<std::pair<std::string, std::function<void()>>>;

inline bool allHold = true;

inline void Bar(const std::string& what, double figure, double limit, const char* unit = "")
{
    allHold &= PrintBar(what.c_str(), figure, limit, unit);
}

struct Answers final : Api::IResponseListener
{
    int Count = 0;

    Answers() { MetaFacade::Current()._connection.Client->AddListener(*this); }
    void HandleServerEvent(const std::shared_ptr<const Lib::Net::Http::ServerResponseBase>&) override { ++Count; }
    void HandleConnectionUpdate() override {}
};

inline void MeasureAtRest(const std::string& screen, const Answers& answers)
{
    LeaveOutDrawing(false);
    Rest(4);
    Bar("draw calls of " + screen, CurrentCanvasStatistics().Draws, 40);
    Bar("filled area of " + screen, CurrentCanvasStatistics().FilledScreens, 3.5, "screens");
    LeaveOutDrawing(true);
    Rest(); // what he has seen is stored two seconds of the game's time later

    const auto layouts = CurrentCanvasStatistics().Layouts;
    const int requests = answers.Count;
    Bar(screen + " at rest: allocations", AllocationsOfIdleFrames(), 0);
    Bar(screen + " at rest: layouts", double(CurrentCanvasStatistics().Layouts - layouts), 0);
    Bar(screen + " at rest: requests", answers.Count - requests, 0);
}

inline std::map<std::string, double> CensusAfterVisits(const ScreenList& screens, int visits)
{
    for (int visit = 0; visit < visits; ++visit)
    {
        for (auto& [name, open] : screens)
        {
            open();
            for (int frame = 0; frame < 4; ++frame)
                PlayFrame(10);
        }
        MetaFacade::Current().Router.GoToDefault({});
    }
    Rest();
    auto all = Census();
    return {{"nodes", all["nodes"]},
            {"subscribers", all["bus subscribers"]},
            {"textures", all["textures"]},
            {"fibers", all["fibers"]},
            {"tweens", LiveTweenCount()}};
}

inline void MeasureVisits(const ScreenList& screens)
{
    const auto early = CensusAfterVisits(screens, 5);
    for (auto& [name, count] : CensusAfterVisits(screens, 95))
        Bar(name + " after 100 visits, more or fewer than after 5", std::abs(count - early.at(name)), 0);
}

// Measures at 1920 x 1080 in the menus of one of a fixture's accounts, and returns what the program shall.
inline int MeasureMenusOf(const std::filesystem::path& fixture, const char* account, void (*measure)())
{
    const OwnFolders folders;
    const MetaServerProgram server(folders.Root, fixture);
    StartClient({"--metaIp", "127.0.0.1", "--metaPort", server.Port, "--playerGuid", account});
    Screen::Width = 1920;
    Screen::Height = 1080;
    LeaveOutDrawing(true);
    EnterMenus();
    measure();
    RequestQuit();
    RunLoop();
    return allHold ? 0 : 1;
}

}
