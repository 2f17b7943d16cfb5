// Prints what the frame loop does, step by step: three frames of given length, then some seconds in real
// time. The output is the same in every run and stands in kernel_demo.txt. Ctrl-C ends it early.

#include "engine/base/folders.h"
#include "engine/base/format.h"
#include "engine/base/settings_store.h"
#include "engine/loop/application.h"
#include "engine/loop/clock.h"
#include "engine/loop/fiber.h"
#include "engine/loop/frame_loop.h"
#include "engine/loop/posted_work.h"
#include "engine/loop/streams/stream.h"
#include "engine/loop/streams/timers.h"
#include "engine/loop/task.h"

#include <cstdio>
#include <filesystem>
#include <string>
#include <unistd.h>
#include <utility>

namespace
{

using namespace Lib::Engine;

// Each phase is looked up by its kind, so the order of this table doesn't matter.
constexpr std::pair<PhaseKind, const char*> phaseNames[] = {
    {PhaseKind::Initialization, "initialization"},
    {PhaseKind::EarlyUpdate, "early update"},
    {PhaseKind::FixedUpdate, "fixed update"},
    {PhaseKind::PreUpdate, "pre-update"},
    {PhaseKind::Update, "update"},
    {PhaseKind::PreLateUpdate, "pre-late update"},
    {PhaseKind::PostLateUpdate, "post-late update"},
};

// The three steps of the worlds are left out, as AddWorld gives them their own lines.
constexpr std::pair<StepKind, const char*> stepNames[] = {
    {StepKind::PostedWork, "posted work"},
    {StepKind::AssetOperations, "asset operations"},
    {StepKind::SystemEvents, "system events"},
    {StepKind::InvisibleRenderers, "invisible renderers"},
    {StepKind::ClearIntermediateRenderers, "clear intermediate renderers"},
    {StepKind::PendingStarts, "pending starts"},
    {StepKind::PointerEvents, "pointer events"},
    {StepKind::BehaviourUpdates, "behaviour updates"},
    {StepKind::Fibers, "fibers"},
    {StepKind::Tasks, "tasks"},
    {StepKind::StreamTimers, "stream timers"},
    {StepKind::Tweens, "tweens"},
    {StepKind::Animators, "animators"},
    {StepKind::ParticlesBegin, "particles begin"},
    {StepKind::LateUpdates, "late updates"},
    {StepKind::PendingDestructions, "pending destructions"},
    {StepKind::CanvasLayout, "canvas layout"},
    {StepKind::Renderers, "renderers"},
    {StepKind::ParticlesEnd, "particles end"},
    {StepKind::Audio, "audio"},
    {StepKind::Drawing, "drawing"},
    {StepKind::EndOfFrame, "end of frame"},
};

void Print(const std::string& text) { std::puts(text.c_str()); }

// The text is fixed when the closure is made and moves into it, so callers may pass temporary
// strings.
auto Printed(std::string text)
{
    return [text = std::move(text)] { Print(text); };
}

void AddWorld(const std::string& name)
{
    // Changes are made to a local loop and take effect through InstallLoop.
    auto loop = CurrentLoop();
    loop.Phase(PhaseKind::Initialization)
        .Steps.push_back({StepKind::WorldInitialization, Printed("    world " + name + ": initialization")});
    // Not a Printed, since the time has to be read at each tick and not once while the loop is put
    // together.
    loop.Phase(PhaseKind::FixedUpdate).Steps.push_back({StepKind::WorldSimulation, [name] {
                                                            Print(Format("    world {0}: tick at {1:0.###} s", name,
                                                                         Clock::Now()));
                                                        }});
    auto& late = loop.Phase(PhaseKind::PreLateUpdate).Steps;
    // Goes to the front, unlike the two steps above, which go to the end. So of two worlds the one
    // added last presents first, while initialization and simulation keep the order of adding.
    late.insert(late.begin(), {StepKind::WorldPresentation, Printed("    world " + name + ": presentation")});
    InstallLoop(loop);
}

void PrintPhasesAndSteps()
{
    auto loop = CurrentLoop();
    for (auto [kind, name] : phaseNames)
    {
        auto& steps = loop.Phase(kind).Steps;
        // The title must come before whatever else the phase holds, so this has to run after
        // AddWorld, which also inserts at the front. Count is in no entry of stepNames, so the
        // loop below doesn't touch the titles.
        steps.insert(steps.begin(), {StepKind::Count, Printed(Format("  {0}", name))});
    }
    InstallLoop(loop);
    for (auto [kind, name] : stepNames)
        SetStepWork(kind, Printed(Format("    {0}", name)));
}

// Runs at once up to its first co_await; from then on the frame loop resumes it, and the lines
// show where in a frame that happens.
Fiber Patrol()
{
    Print("      fiber: begins inside the call that starts it");
    co_await NextFrame();
    Print("      fiber: one frame later");
    co_await Seconds(0.198);
    Print("      fiber: 0.198 s of game time later");
}

// Takes the task by value, so it lives in the coroutine for as long as the coroutine waits for the
// answer.
Task<> Report(Task<int> answer)
{
    Print(Format("      task: the answer is {0}", co_await answer));
    co_await EndOfFrame();
    Print("      task: at the end of the frame");
}

void PrintThreeFrames()
{
    AddWorld("a");
    AddWorld("b");
    PrintPhasesAndSteps();

    TaskSource<int> answer;
    // Started before the answer exists, so it has to wait at its first co_await until the posted
    // work below has run.
    Report(answer.GetTask()).Forget();
    PostToMain([answer] {
        Print("      posted: sets the answer");
        answer.SetResult(42);
    });
    StartFiber(ProcessHost(), Patrol());
    auto timer = Ticker(0.066).Subscribe(Printed("      timer: 0.066 s of real time"));

    for (double duration : {0.0, 0.066, 0.198})
    {
        // The number of the coming frame, which RunFrame has yet to begin, hence + 1. The length
        // is the one given to it, not a measured one.
        Print(Format("frame {0}, after {1:0.###} s", Clock::FrameNumber() + 1, duration));
        RunFrame(duration);
    }
    // Gives up the subscription before main goes on to the part in real time.
    timer->Dispose();
}

// One step after the other, so that the speed of this machine changes nothing in the output.
Task<> PrintSomeSeconds()
{
    std::vector<Task<int>> sums;
    // All three sums start at once but are awaited in the order of this list, so the lines read
    // 500500, 2001000 and 4501500 whichever worker is done first. The count is captured by value,
    // because the worker may still run when the loop variable is gone.
    for (int count : {1000, 2000, 3000})
        sums.push_back(RunOnWorker([count] {
            int sum = 0;
            for (int i = 1; i <= count; i++)
                sum += i;
            return sum;
        }));
    for (auto& sum : sums)
        Print(Format("  worker: {0}", co_await sum));

    for (int i = 1; i <= 4; i++)
    {
        co_await RealSeconds(0.5);
        // Prints the planned time, as a measured one would differ from run to run.
        Print(Format("  {0:F1} s", i * 0.5));
    }
    RequestQuit();
}

}

int main()
{
    // The process id keeps runs at the same time out of each other's settings.
    auto folder = std::filesystem::temp_directory_path() / Format("kernel_demo.{0}", getpid());
    std::filesystem::create_directories(folder);
    // Comes before the first frame, so that whatever is stored goes to the temporary folder.
    SettingsStore::SetInstance(std::make_unique<SettingsStore>(folder / "settings"));

    PrintThreeFrames();

    // Frames in real time vary in number, so the printing steps must be gone before they run, or
    // the output would differ each time.
    ResetLoop();
    Print("real time");
    Quitting().Add([] {
        Print("quitting");
        SettingsStore::Instance().Set("ended", 1);
    });
    // Runs up to its first wait here; RunLoop carries it on until it requests to quit.
    PrintSomeSeconds().Forget();
    int code = RunLoop();

    // A second store on the same path reads what reached the disk, not what the first one holds in
    // memory. The default of 0 means that nothing was stored.
    bool isStored = SettingsStore(folder / "settings").Get("ended", 0) == 1;
    Print(isStored ? "settings stored" : "settings lost");
    std::filesystem::remove_all(folder);
    return isStored ? code : 1;
}
