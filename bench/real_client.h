#pragma once

// The whole client in a benchmark's process, without a display and in real time.
//
// It counts what no interface tells, so its programs are compiled without access control. They define BUILD_FOLDER.

#include "app/meta/meta_facade.h"
#include "core/bus/message_pub_sub.h"
#include "engine/assets/living_objects.h"
#include "engine/base/folders.h"
#include "engine/base/process.h"
#include "engine/device/screen.h"
#include "engine/loop/application.h"
#include "engine/loop/clock.h"
#include "engine/loop/frame_loop.h"
#include "engine/loop/wait_list.h"
#include "engine/physics2d/collision_scene2d.h"
#include "engine/render/graphics.h"
#include "engine/render/texture.h"
#include "engine/scene/scene_loading.h"
#include "engine/scene/scene_search.h"
#include "net/meta/http/http_client.h"
#include "start_up.h"

#include <malloc.h>
#include <map>
#include <thread>

namespace RealClient
{

using namespace Lib::Engine;

inline void StartClient(std::vector<std::string> options)
{
    options.insert(options.begin(), "game");
    std::vector<char*> arguments;
    for (auto& word : options)
        arguments.push_back(word.data());

    auto folders = CurrentFolders();
    folders.Content = BUILD_FOLDER "/data";
    SetFolders(folders);
    SetPlatform(PlatformKind::Phone);
    StartProgram(int(arguments.size()), arguments.data(), GraphicsMode::OffScreen);
    Screen::Width = 1280;
    Screen::Height = 720;
    StartGameContent();
    LoadScene(BootScene, SceneMode::Single);
}

// At 60 a second. `speed` hurries the game's time, and with it the fades.
inline void PlayFrame(double speed = 1)
{
    static double last = Clock::RealNow();
    std::this_thread::sleep_for(std::chrono::duration<double>(last + 1.0 / 60 - Clock::RealNow()));
    const double now = Clock::RealNow();
    RunFrame((now - std::exchange(last, now)) * speed);
}

inline void PlayUntil(const std::function<bool()>& condition, double speed = 1)
{
    for (const double giveUpAt = Clock::RealNow() + 120; !condition(); PlayFrame(speed))
        if (Clock::RealNow() > giveUpAt)
            throw TimeoutError("The client doesn't get on.");
}

inline void Rest(double seconds = 3)
{
    const double end = Clock::RealNow() + seconds;
    PlayUntil([&] { return Clock::RealNow() > end; });
}

// in the menus
inline std::map<std::string, double> Census()
{
    std::map<std::string, double> counts;

    // the events of all types of messages are laid out alike
    for (auto& [type, event] : Lib::Basis::MessagePubSub::Instance()._notifiers)
        counts["bus subscribers"] += static_cast<const EventList<>*>(event.get())->Count();

    auto& client = dynamic_cast<Api::HttpClient&>(*App::Client::Meta::MetaFacade::Current()._connection.Client);
    counts["HTTP listeners"] = double(client._eventListeners.size() + client._addingListeners.size());
    counts["listeners of the application"] = FocusChanged().Count() + PauseChanged().Count() + Quitting().Count();

    std::error_code gone;
    for (auto& file : std::filesystem::directory_iterator("/proc/self/fd"))
        counts["sockets"] += std::filesystem::read_symlink(file, gone).string().starts_with("socket:");
    counts["threads"] = double(std::distance(std::filesystem::directory_iterator("/proc/self/task"), {}));

    VisitAllNodes(true, [&](auto&) { return ++counts["nodes"] < 0; });
    counts["fibers"] = fiberWaits.Count() + taskWaits.Count() + endOfFrameWaits.Count();
    counts["colliders"] = double(CollisionScene2D::Main().Count());
    counts["worlds"] = double(std::ranges::count_if(CurrentLoop().Phase(PhaseKind::FixedUpdate).Steps, [](auto& step) {
        return step.Kind == StepKind::WorldSimulation && step.Action;
    }));
    counts["textures"] =
        double(std::ranges::count_if(LivingObjects(), [](auto* object) { return dynamic_cast<Texture*>(object); }));
    return counts;
}

inline double HeapMegabytes()
{
    const auto heap = mallinfo2();
    return double(heap.uordblks + heap.hblkhd) / (1 << 20);
}

}
