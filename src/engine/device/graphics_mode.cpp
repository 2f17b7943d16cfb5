#include "engine/device/graphics_mode.h"

#include "engine/base/process.h"
#include "engine/device/screen.h"
#include "engine/device/window.h"
#include "engine/input/input.h"
#include "engine/loop/frame_loop.h"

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
