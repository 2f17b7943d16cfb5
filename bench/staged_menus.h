#pragma once

// The menus in a benchmark's process, at 1920 x 1080: the real client on canned answers.
//
// It counts what no interface tells, so its programs are compiled without access control.

#include "app/meta/meta_facade.h"
#include "bench/allocations.h"
#include "bench/staged_client.h"
#include "core/bus/message_pub_sub.h"
#include "engine/assets/living_objects.h"
#include "engine/base/numbers.h"
#include "engine/render/material.h"
#include "engine/render/render_statistics.h"
#include "engine/scene/scene_search.h"
#include "tests/support/own_folders.h"
#include "ui/navigation/go_back_event_trigger.h"

#include <map>

namespace StagedMenus
{

using namespace Lib::Engine;
using namespace App::Client::Meta;
using Lib::Basis::MessagePubSub;

constexpr int FramesPerSecond = 30;

inline StagedClient client(1.0 / FramesPerSecond);
inline bool allHold = true;

inline void Bar(const std::string& what, double figure, double limit, const char* unit = "")
{
    allHold &= PrintBar(what.c_str(), figure, limit, unit);
}

inline void RunFrames(int count)
{
    for (int frame = 0; frame < count; ++frame)
        client.Frame();
}

inline void PressBackKey() { UI::Navigation::GoBackEventTrigger::Instance().TriggerGoBack(); }

// Measures in the menus, and returns what the program shall.
inline int MeasureMenus(void (*measure)())
{
    const OwnFolders folders;
    client.Start([] { return double(ThreadAllocationCount); });
    Screen::Width = 1920;
    Screen::Height = 1080;
    RunFrames(5 * FramesPerSecond);
    measure();
    StagedClient::Quit();
    return allHold ? 0 : 1;
}

inline std::map<std::string, double> Census()
{
    std::map<std::string, double> counts{{"textures", CurrentRenderStatistics().Textures}};
    for (auto* object : LivingObjects())
    {
        counts["nodes"] += dynamic_cast<SceneNode*>(object) != nullptr;
        counts["materials"] += dynamic_cast<Material*>(object) != nullptr;
    }
    // the events of all types of messages are laid out alike
    for (auto& [type, event] : MessagePubSub::Instance()._notifiers)
        counts["subscribers"] += static_cast<const EventList<>*>(event.get())->Count();
    return counts;
}

// Without a graphics card the menus keep up with 30 frames a second on four cores. It is the processor's time of the
// frame that such a share of others undercuts: whoever else uses the machine makes frames dearer, and where all do the
// same work, the cheap ones tell what it costs.
inline void MeasureFrameTime(const char* what, int frames, double share)
{
    std::vector<double> seconds(frames);
    std::ranges::generate(seconds, [] { return client.Frame().Processor / 4; });
    std::ranges::sort(seconds);
    Bar(Format("frame time of {0}", what), seconds[TruncTo<std::size_t>(frames * share)] * 1000,
        1000.0 / FramesPerSecond, "ms");
}

}
