#include "engine/device/graphics_mode.h"

#include "engine/base/process.h"
#include "engine/device/screen.h"
#include "engine/device/window.h"
#include "engine/input/input.h"
#include "engine/loop/frame_loop.h"

#include <cstdlib>

namespace Lib::Engine
{

static GraphicsMode currentMode = GraphicsMode::None;
static bool isDrawingLeftOut = false;

static void ReadSystemEvents()
{
    Window::ReadEvents();
    Input::ReadQueue();
}

GraphicsMode CurrentGraphicsMode() { return currentMode; }

void StartGraphicsMode(GraphicsMode mode)
{
    if (mode != GraphicsMode::None)
    {
        Screen::Width = Screen::FirstWidth;
        Screen::Height = Screen::FirstHeight;

        // Mesa's drivers then draw on a thread of their own: without a graphics card that is half of the main thread's
        // work. They would print that somebody chose so.
        setenv("mesa_glthread", "true", false);
        setenv("MESA_DEBUG", "silent", false);
    }
    if (mode == GraphicsMode::Window)
        Window::Open();

    SetStepWork(StepKind::SystemEvents, &ReadSystemEvents);
    SetHeadless(mode == GraphicsMode::None);
    currentMode = mode;
}

bool IsFrameDrawn() { return currentMode != GraphicsMode::None && !isDrawingLeftOut && !Window::IsMinimised(); }

void LeaveOutDrawing(bool isLeftOut) { isDrawingLeftOut = isLeftOut; }

}
