// What the UI framework costs, in the sample game. Nothing is drawn.

#include "bench/allocations.h"
#include "bench/bar.h"
#include "engine/base/folders.h"
#include "engine/device/screen.h"
#include "engine/loop/application.h"
#include "engine/loop/frame_loop.h"
#include "engine/loop/wait_list.h"
#include "engine/render/graphics.h"
#include "engine/render/video_player.h"
#include "engine/scene/scene_loading.h"
#include "engine/scene/scene_search.h"
#include "engine/scene/scenes.h"
#include "engine/tween/tween_statistics.h"
#include "engine/ui/canvas/canvas_statistics.h"
#include "engine/ui/controls/button.h"
#include "start_up.h"
#include "tests/support/sample_game/sample_content.h"
#include "tests/support/sample_game/sample_game.h"
#include "tests/support/shown_screen.h"
#include "ui/loop_scroll/loop_scroll_rect.h"
#include "ui/modals/message_views.h"

#include <filesystem>
#include <thread>

using namespace Lib::Engine;
using UI::LoopScroll::LoopScrollRect;
using WindowSetting = UI::ModalWindows::InformPopupModalView::NetworkReachabilitySetting;

namespace
{

// Drives the sample game by clicking its buttons, and checks that a window at rest costs nothing,
// that windows and routes leave nothing behind, that long lists scroll as cheaply as short ones,
// and that a clip plays to its end within a limit of pictures. Bars add to one shared result,
// which becomes the exit code. The first three measurements go back to the home screen, where the
// next one finds its button; the clip stays on its own screen and so comes last.
bool allHold = true;

void Bar(const char* what, double figure, double limit, const char* unit = "")
{
    allHold &= PrintBar(what, figure, limit, unit);
}

void RunFrames(int count, double seconds = 1 / 60.0)
{
    for (int frame = 0; frame < count; ++frame)
        RunFrame(seconds);
}

template <class T>
Ref<T> Named(std::string_view name)
{
    Ref<T> found;
    // A node with the right name but without the component does not end the search. If nothing
    // fits, the result is empty.
    VisitAllNodes(false,
                  [&](const SceneNode& node) { return node.Name() == name && (found = node.FindComponent<T>()); });
    return found;
}

void Click(std::string_view button)
{
    // The button must exist on the current screen. The 0.4 s of frames afterwards let the change
    // of screen happen.
    Named<Button>(button)->Click();
    RunFrames(4, 0.1);
}

// Making one takes the count: tweens and waits are read as the fields are set up, nodes and
// listeners in the walk after that.
struct Census
{
    int Nodes = 0;
    int Listeners = 0; // of buttons
    int Tweens = LiveTweenCount();
    int Routines = fiberWaits.Count() + taskWaits.Count() + endOfFrameWaits.Count();

    Census()
    {
        VisitAllNodes(true, [&](const SceneNode& node) {
            ++Nodes;
            if (auto button = node.FindComponent<Button>())
                Listeners += button->OnClick().Count();
            // False keeps the walk going, so that it reaches all nodes.
            return false;
        });
    }
};

// Not on the home screen: its countdown is never at rest, and makes its text anew each second.
void MeasureRest()
{
    Click("ToWindows");
    const auto window = std::make_shared<WindowSetting>();
    window->Show();
    // Two seconds for the window to finish opening, so that its motion is not counted as rest.
    RunFrames(120);
    const auto allocations = ThreadAllocationCount;
    const auto layouts = CurrentCanvasStatistics().Layouts;
    RunFrames(1000);
    Bar("at rest with a window, 1000 frames: allocations", double(ThreadAllocationCount - allocations), 0);
    Bar("the same: layouts", double(CurrentCanvasStatistics().Layouts - layouts), 0);
    window->HideWithoutDelay();
    RunFrames(60);
    Click("Back");
}

Census UseWindowsAndRoutes(int times)
{
    for (int time = 0; time < times; ++time)
    {
        const auto window = std::make_shared<WindowSetting>();
        window->Show();
        RunFrames(4, 0.1);
        window->HideWithoutDelay();
        // Even rounds go to the shop and odd ones back, so the number of rounds must be even to
        // end where it began.
        Click(time % 2 ? "Back" : "ToShop");
    }
    RunFrames(120);
    // Builds the census here, after two seconds in which closing windows and tweens can end.
    return {};
}

void MeasureGrowth()
{
    // The two run in this order, so the second census comes after 1,010 rounds in all.
    const auto few = UseWindowsAndRoutes(10), many = UseWindowsAndRoutes(1000);
    Bar("1000 windows and routes against 10: other nodes", std::abs(many.Nodes - few.Nodes), 0);
    Bar("the same: tweens", std::abs(many.Tweens - few.Tweens), 0);
    Bar("the same: waiting fibers and tasks", std::abs(many.Routines - few.Routines), 0);
    Bar("the same: listeners of buttons", std::abs(many.Listeners - few.Listeners), 0);
}

// Processor seconds for a fling of 3,000 frames, which turns round at the list's ends.
double Fling(LoopScrollRect& list, int items)
{
    list.TotalCount = items;
    // Filling the list comes before the clock starts, so that only the scrolling is timed.
    list.RefillCells();
    float speed = 6000;
    const double before = ThreadSeconds();
    for (int frame = 0; frame < 3000; ++frame)
    {
        // Turns when the item at the end it moves towards is in view: the last one at positive
        // speed, the first one at negative.
        if (list.IsItemExistInBounds(speed > 0 ? items - 1 : 0))
            speed = -speed;
        // Set again in each frame, so that the list does not slow down.
        list.SetVelocity({0, speed});
        RunFrames(1);
    }
    return ThreadSeconds() - before;
}

void MeasureFlinging()
{
    Click("ToLists");
    auto& list = *Named<LoopScrollRect>("Rows");
    double few = Fling(list, 100), many = Fling(list, 10'000);
    // Taken after one fling of each length, so that the cells made for the first showing do not
    // count.
    const Census warm;
    for (int round = 0; round < 5; ++round)
    {
        // The fastest of six runs each. Short and long lists alternate, so that a busy spell of
        // the machine does not strike just one of them.
        few = std::min(few, Fling(list, 100));
        many = std::min(many, Fling(list, 10'000));
    }
    Bar("flinging through 10000 items: nodes created", Census().Nodes - warm.Nodes, 0);
    Bar("the same: frame time against 100 items", many / few, 1.2, "times");
    std::printf("a frame of it takes %.0f microseconds\n", many / 3000 * 1e6);
    Click("Back");
}

// with the decoding on its threads, through a whole loop
void MeasureClip()
{
    Click("ToMotion");
    BakedAsset::IsAlwaysAwaited = false;
    std::vector<VideoPlayer*> players;
    Named<VideoPlayer>("Film")->Node().FindComponents(players);
    // Picks the first player that is playing, as true is greater than false. If none plays, it is
    // the first of them.
    auto& playing = **std::ranges::max_element(players, {}, &VideoPlayer::IsPlaying);

    int most = 0;
    // The limit on frames ends the loop if the clip gets stuck, and the bar then shows how many
    // frames are missing.
    for (int frame = 0; frame < 20'000 && playing.ShownFrame() < playing.Clip()->FrameCount; ++frame)
    {
        RunFrames(1);
        // The simulated frames pass faster than real time, so the decoding threads get a moment in
        // each.
        std::this_thread::sleep_for(std::chrono::milliseconds(1));
        most = std::max(most, VideoPlayer::PicturesInMemory());
    }
    Bar("a playing clip: frames that it is short of its end", double(playing.Clip()->FrameCount - playing.ShownFrame()),
        0);
    Bar("the same: pictures in memory, with the texture and the next slide's", most + 1, 8);
}

}

int main(int count, char** arguments)
{
    auto folders = Folders::OfUser();
    const auto build = std::filesystem::canonical("/proc/self/exe").parent_path().parent_path();
    folders.Content = build / "data";
    // Keeps what the game saves inside the build folder, away from the user's own files.
    folders.PersistentData = folders.TemporaryCache = build / "bench" / "ui-files";
    SetFolders(folders);
    StartProgram(count, arguments, GraphicsMode::OffScreen);
    SetStartupHooks(StartupStage::AfterFirstScene, {});
    LeaveOutDrawing(true);
    BakedAsset::IsAlwaysAwaited = true;
    Screen::Width = 1920;
    Screen::Height = 1080;
    Sample::StartContentWithSamples();
    SpeakLanguage("English");

    LoadScene("Sample/Game", SceneMode::Single);
    // Loading takes an unknown number of frames, so it waits for a button of the home screen, with
    // a limit.
    for (int frame = 0; frame < 100'000 && !Named<Button>("ToLists"); ++frame)
        RunFrames(1);
    RunFrames(300);

    MeasureRest();
    MeasureGrowth();
    MeasureFlinging();
    MeasureClip();
    DestroyAllScenes();
    return allHold ? 0 : 1;
}
