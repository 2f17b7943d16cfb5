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

// Of the processor, on all cores, for the frame that such a share of others undercuts. Whoever else uses the machine
// makes frames dearer: where all do the same work, the cheap ones tell what it costs.
inline double FrameSeconds(int frames, double share)
{
    std::vector<double> seconds(frames);
    std::ranges::generate(seconds, [] { return client.Frame().Processor; });
    std::ranges::sort(seconds);
    return seconds[TruncTo<std::size_t>(frames * share)];
}

inline void MeasureAgainstBattle(const char* what, double menuSeconds, double share)
{
    const auto stage = client.OpenStage({});
    RunFrames(FramesPerSecond);
    const double battleSeconds = FrameSeconds(4 * FramesPerSecond, share);
    std::printf("processor time of a frame: %.1f ms, and %.1f ms in a quiet battle\n", menuSeconds * 1000,
                battleSeconds * 1000);
    Bar(Format("frame time of {0} against a battle's of the same tier", what), menuSeconds / battleSeconds, 1, "times");
    client.LeaveBattle();
}

}
