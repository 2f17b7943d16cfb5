/*
 * Paces the frames, turns the window's reports into events and ends the program in order. Reports
 * of focus and hiding are only stored until RaiseApplicationEvents compares them with the state
 * that listeners know. Hooks, events and that state live in one replaceable object, the quit flag,
 * exit code and pacing values beside it, so ResetApplication has to restore both.
 */
#include "engine/loop/application.h"

#include "engine/base/error.h"
#include "engine/base/process.h"
#include "engine/base/release_later.h"
#include "engine/base/settings_store.h"
#include "engine/loop/fiber.h"
#include "engine/loop/frame_clock.h"
#include "engine/loop/guard.h"
#include "engine/loop/loop_state.h"
#include "engine/loop/posted_work.h"
#include "engine/loop/task.h"

#include <algorithm>
#include <array>
#include <atomic>
#include <chrono>
#include <csignal>
#include <thread>

namespace Lib::Engine
{
namespace
{

struct Application
{
    // One list per StartupStage, indexed by its number. A further stage needs a larger array, or
    // at() throws.
    std::array<std::vector<Delegate<void()>>, 2> Hooks;
    EventList<bool> FocusChanged;
    EventList<bool> PauseChanged;
    EventList<> Quitting;

    // The first two are what listeners know, the last two what the window said last.
    bool IsFocused = true;
    bool IsPaused = false;
    bool IsFocusReported = true;
    bool IsHiddenReported = false;
};

// Made at the first call, so static objects of other files may use it while they are constructed.
std::unique_ptr<Application>& State()
{
    static auto state = std::make_unique<Application>();
    return state;
}

std::atomic<bool> isQuitRequested = false;
int exitCode = 0;

bool isHurried = false;
int targetFrameRate = 0;
int verticalSyncCount = 1;
double displayRate = 60;

void SetFocused(bool isFocused)
{
    if (State()->IsFocused == isFocused)
        return;
    State()->IsFocused = isFocused;
    Guard(nullptr, [&] { State()->FocusChanged.Raise(isFocused); });
}

void SetPaused(bool isPaused)
{
    if (State()->IsPaused == isPaused)
        return;
    // Stored before the event, so a listener that calls IsPaused() gets the new answer.
    State()->IsPaused = isPaused;
    Guard(nullptr, [&] { State()->PauseChanged.Raise(isPaused); });

    // the system may end a paused program without asking
    if (isPaused)
        Guard(nullptr, [] { SettingsStore::Instance().Flush(); });
}

// The display's rate is divided by the sync count, and a wanted rate can only lower the result: 60
// with a count of 2 gives 30, which a wanted 40 leaves alone and a wanted 20 replaces. With a
// count of 0 the wanted rate counts alone, even 144 on a display of 60.
std::chrono::nanoseconds FrameTime()
{
    double rate = verticalSyncCount > 0 ? displayRate / verticalSyncCount : displayRate;
    if (targetFrameRate > 0)
        rate = verticalSyncCount > 0 ? std::min<double>(rate, targetFrameRate) : targetFrameRate;
    return std::chrono::nanoseconds(ToNanoseconds(1 / rate));
}

// The settings are flushed after callbacks, scenes and fibers have ended, so what those change on
// their way out is still written.
void EndApplication()
{
    RunStepWork(StepKind::QuitCallbacks);
    Guard(nullptr, [] { Quitting().Raise(); });
    RunStepWork(StepKind::DestroyScenes);
    ProcessHost().StopFibers();
    DropTasks();
    DestroyReleased();
    Guard(nullptr, [] { SettingsStore::Instance().Flush(); });
    StopWorkers();
}

}

void SetStartupHooks(StartupStage stage, std::vector<Delegate<void()>> hooks)
{
    State()->Hooks.at(static_cast<std::size_t>(stage)) = std::move(hooks);
}

void RunStartupHooks(StartupStage stage)
{
    // A copy, so a hook may set new lists or reset the application while this loop runs.
    auto hooks = State()->Hooks.at(static_cast<std::size_t>(stage));
    for (auto& hook : hooks)
        Guard(nullptr, hook);
}

EventList<bool>& FocusChanged() { return State()->FocusChanged; }
EventList<bool>& PauseChanged() { return State()->PauseChanged; }
EventList<>& Quitting() { return State()->Quitting; }
bool IsPaused() { return State()->IsPaused; }
void ReportFocus(bool isFocused) { State()->IsFocusReported = isFocused; }
void ReportHidden(bool isHidden) { State()->IsHiddenReported = isHidden; }

// False as soon as the window reports that it is back, though IsPaused() stays true until the next
// RaiseApplicationEvents.
bool StaysPaused() { return State()->IsPaused && State()->IsHiddenReported; }

void RaiseApplicationEvents()
{
    // A paused program counts as unfocused even if the window still reports focus. Hiding it on a
    // phone thus raises FocusChanged(false) and then PauseChanged(true).
    bool isPaused = State()->IsHiddenReported && Platform() == PlatformKind::Phone;
    bool isFocused = State()->IsFocusReported && !isPaused;

    if (!isFocused)
        SetFocused(false);
    SetPaused(isPaused);
    if (isFocused)
        SetFocused(true);
}

void ResetApplication()
{
    // The old object goes with its event lists, so references taken from FocusChanged() and the
    // like must not be used afterwards.
    State() = std::make_unique<Application>();
    isQuitRequested = false;
    exitCode = 0;
    isHurried = false;
    targetFrameRate = 0;
    verticalSyncCount = 1;
    displayRate = 60;
}

void RequestQuit(int code)
{
    // Codes 0, 3, 5 in this order leave 3. The code is stored before the flag that makes the loop
    // stop and return it.
    if (exitCode == 0)
        exitCode = code;
    isQuitRequested = true;
}

bool IsQuitRequested() { return isQuitRequested; }

void QuitOnSignals()
{
    // A signal handler may do very little, so it only sets the atomic flag and leaves the exit
    // code alone.
    for (int signal : {SIGINT, SIGTERM})
        std::signal(signal, [](int) { isQuitRequested = true; });
}

int RunLoop()
{
    QuitOnSignals();

    auto next = std::chrono::steady_clock::now();
    while (!isQuitRequested)
    {
        RunFrame(ToSeconds(RealNanoseconds() - CurrentFrameClock().PassedNow()));

        // a late frame is not caught up with by hurried ones
        const auto now = std::chrono::steady_clock::now();
        // With next at 100 ms and a frame time of 16, a frame done at 105 sleeps until 116. One
        // done at 130 goes on at once, and later frames count from 130. The exchange makes a hurry
        // last for one frame.
        next = std::exchange(isHurried, false) ? now : std::max(next + FrameTime(), now);
        std::this_thread::sleep_until(next);
    }
    EndApplication();
    return exitCode;
}

void HurryNextFrame() { isHurried = true; }

int TargetFrameRate() { return targetFrameRate; }
void SetTargetFrameRate(int framesPerSecond) { targetFrameRate = std::max(0, framesPerSecond); }

int VerticalSyncCount() { return verticalSyncCount; }
void SetVerticalSyncCount(int count)
{
    if (count < 0 || count > 3)
        throw OutOfRangeError("The vertical-sync count lies between 0 and 3.", "VerticalSyncCount");
    verticalSyncCount = count;
}

void SetDisplayRate(double picturesPerSecond)
{
    // Written as a negation so that NaN is refused too. The bound also keeps FrameTime from
    // dividing by zero.
    if (!(picturesPerSecond >= 1))
        throw OutOfRangeError("A display shows at least one picture per second.", "DisplayRate");
    displayRate = picturesPerSecond;
}

}
