#pragma once

#include "engine/base/delegate.h"
#include "engine/base/event_list.h"

#include <vector>

// The program's life around its frames: start-up hooks, focus and pause, the end.

namespace Lib::Engine
{

enum class StartupStage
{
    BeforeFirstScene, // settings, log and folders are ready
    AfterFirstScene   // its behaviours are created and enabled, not yet started
};

// The written list of what runs in a stage. No hook may need another one of its stage.
void SetStartupHooks(StartupStage stage, std::vector<Delegate<void()>> hooks);

// Each hook resets its service to a fresh state, so tests may run a stage again.
void RunStartupHooks(StartupStage stage);

// Raised in the "system events" step: focus lost, then paused; resumed, then focus gained. Only phones
// pause. While paused no frame runs; the loop only asks the window whether it is back.
EventList<bool>& FocusChanged();
EventList<bool>& PauseChanged();
bool IsPaused();

// The window says what it sees; the events follow in the next "system events" step.
void ReportFocus(bool isFocused);
void ReportHidden(bool isHidden);

// Raised after the quit callbacks of behaviours and before scenes are destroyed.
EventList<>& Quitting();

// The frame in progress still ends. The first code other than 0 wins.
void RequestQuit(int code = 0);
bool IsQuitRequested();

// From now on SIGINT and SIGTERM ask to quit, and kill nothing. For programs that take long to reach RunLoop.
void QuitOnSignals();

// Runs frames until somebody asks to quit, as those signals do. Then ends the parts of the program in
// order and returns the exit code.
int RunLoop();

// The next frame follows the present one without a pause, which had no time for all that was to do.
void HurryNextFrame();

// Frames per second that the program wants; 0 leaves it to the display.
int TargetFrameRate();
void SetTargetFrameRate(int framesPerSecond);

// Frames wait for every n-th picture of the display, 0 to 3; 0 does not wait for it.
int VerticalSyncCount();
void SetVerticalSyncCount(int count);

// 60 until a display says otherwise.
void SetDisplayRate(double picturesPerSecond);

}
