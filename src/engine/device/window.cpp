#include "engine/device/window.h"

#include "engine/device/device.h"
#include "engine/device/device_error.h"
#include "engine/device/screen.h"
#include "engine/device/sdl.h"
#include "engine/device/shared_library.h"
#include "engine/device/window_input.h"
#include "engine/input/input.h"
#include "engine/loop/application.h"

#include <algorithm>
#include <cstdio>
#include <cstdlib>
#include <string>

namespace Lib::Engine::Window
{
namespace
{

constexpr auto Title = "Zarvik";
constexpr int LeastWidth = 640;
constexpr int LeastHeight = 360;

// Both stay to the end of the process: textures and meshes may end after everything else.
SDL_Window* window = nullptr;
SDL_GLContext context = nullptr;

Vector2 sizeInMouseUnits{1, 1};
int swapInterval = -1;

// When the X server has gone, or has cut the connection, Xlib calls exit(), often on the driver's thread. That would
// destroy static objects under the main thread's frame, or wait forever for a thread that waits for Xlib.
void EndAtOnceWithDisplay()
{
    using Handler = int (*)(void* display);
    Handler (*setHandler)(Handler) = nullptr;
    SharedLibrary("libX11.so.6", "libx11-6").Find("XSetIOErrorHandler", setHandler);
    setHandler([](void*) -> int {
        std::fputs("The connection to the display has ended.\n", stderr);
        std::_Exit(1);
    });
}

void OpenDisplay()
{
    // What the desktop calls the program, also beside its volume. Else that is the file's name.
    Sdl().SetHint(SDL_HINT_APP_NAME, Title);
    setenv("SDL_VIDEO_X11_WMCLASS", Title, false); // Wayland's too

    // One swipe would count twice.
    Sdl().SetHint(SDL_HINT_TOUCH_MOUSE_EVENTS, "0");
    Sdl().SetHint(SDL_HINT_MOUSE_TOUCH_EVENTS, "0");

    Sdl().SetHint(SDL_HINT_MOUSE_FOCUS_CLICKTHROUGH, "1");
    Sdl().SetHint(SDL_HINT_VIDEO_ALLOW_SCREENSAVER, "1");
    Sdl().SetHint(SDL_HINT_VIDEO_X11_NET_WM_BYPASS_COMPOSITOR, "0");

    // Where there is no trace of Wayland, asking for it only prints a complaint.
    if (!std::getenv("WAYLAND_DISPLAY") && !std::getenv("XDG_RUNTIME_DIR"))
        Sdl().SetHint(SDL_HINT_VIDEODRIVER, "x11,kmsdrm");

    // Without a display SDL silently takes a driver that shows nothing.
    const std::string driver = Sdl().InitSubSystem(SDL_INIT_VIDEO) == 0 ? Sdl().GetCurrentVideoDriver() : "";
    if (driver.empty() || driver == "offscreen" || driver == "dummy" || driver == "evdev")
        throw DeviceError("There is no display to open a window on.");
    if (driver == "x11")
        EndAtOnceWithDisplay();
}

// On a small screen the whole window has room. On a large one it takes two thirds: of a dense display the X server
// counts all the small pixels.
float FirstScale()
{
    constexpr int titleBar = 40;

    // X knows one work area for all displays together, which may hardly touch the first
    SDL_Rect room{};
    if (Sdl().GetDisplayUsableBounds(0, &room) != 0 || room.w < LeastWidth || room.h < LeastHeight)
        return 1;
    const float largest = std::min(float(room.w) / Screen::FirstWidth, float(room.h - titleBar) / Screen::FirstHeight);
    return std::max(std::min(largest, 1.0f), largest * 2 / 3);
}

// SDL chooses between EGL and GLX. With EGL forced on X11, showing a frame took 14 ms instead of 1.
void CreateWindowWithContext()
{
    constexpr struct
    {
        SDL_GLattr Name;
        int Value;
    } attributes[] = {
        {SDL_GL_CONTEXT_PROFILE_MASK, SDL_GL_CONTEXT_PROFILE_ES},
        {SDL_GL_CONTEXT_MAJOR_VERSION, 3},
        {SDL_GL_CONTEXT_MINOR_VERSION, 0},
        {SDL_GL_RED_SIZE, 8},
        {SDL_GL_GREEN_SIZE, 8},
        {SDL_GL_BLUE_SIZE, 8},
        {SDL_GL_DEPTH_SIZE, 24},
        {SDL_GL_STENCIL_SIZE, 8},
    };
    for (auto& attribute : attributes)
        Sdl().GL_SetAttribute(attribute.Name, attribute.Value);

    const float scale = FirstScale();
    window = Sdl().CreateWindow(Title, SDL_WINDOWPOS_CENTERED, SDL_WINDOWPOS_CENTERED, int(scale * Screen::FirstWidth),
                                int(scale * Screen::FirstHeight),
                                SDL_WINDOW_OPENGL | SDL_WINDOW_RESIZABLE | SDL_WINDOW_ALLOW_HIGHDPI);
    context = window ? Sdl().GL_CreateContext(window) : nullptr;
    if (!context)
        throw DeviceError("The display has no OpenGL ES 3 (" + std::string(Sdl().GetError()) +
                          "): install the Debian packages libgl1, libgles2 and libgl1-mesa-dri.");
    Sdl().SetWindowMinimumSize(window, LeastWidth, LeastHeight);
}

void ReadSize()
{
    int width = 0, height = 0;
    Sdl().GL_GetDrawableSize(window, &width, &height);
    Screen::Width = float(std::max(width, 1));
    Screen::Height = float(std::max(height, 1));

    Sdl().GetWindowSize(window, &width, &height);
    sizeInMouseUnits = Vector2(std::max(width, 1), std::max(height, 1));
}

void ReadDisplayRate()
{
    SDL_DisplayMode mode{};
    if (Sdl().GetCurrentDisplayMode(Sdl().GetWindowDisplayIndex(window), &mode) == 0 && mode.refresh_rate > 0)
        SetDisplayRate(mode.refresh_rate);
}

void ReadWindowEvent(const SDL_WindowEvent& event)
{
    switch (event.event)
    {
    case SDL_WINDOWEVENT_SIZE_CHANGED:
        return ReadSize();
    case SDL_WINDOWEVENT_DISPLAY_CHANGED:
        return ReadDisplayRate();
    case SDL_WINDOWEVENT_FOCUS_GAINED:
        return ReportFocus(true);
    case SDL_WINDOWEVENT_FOCUS_LOST:
        Input::Queue({.Kind = InputKind::FocusLost});
        return ReportFocus(false);
    }
}

// Wayland shows a hidden window once a second, and waiting for that would hold up the game. It tells nobody what is
// hidden, but that has no focus; and nothing tears there without the wait.
int WantedSwapInterval()
{
    static const bool isOnWayland = std::getenv("WAYLAND_DISPLAY");
    const bool hasFocus = Sdl().GetWindowFlags(window) & SDL_WINDOW_INPUT_FOCUS;
    return isOnWayland && !hasFocus ? 0 : VerticalSyncCount();
}

// While it is on, an input method may swallow the keys that walk the fighter.
void FollowTextEntry()
{
    if (Input::IsEnteringText() == (Sdl().IsTextInputActive() == SDL_TRUE))
        return;
    if (Input::IsEnteringText())
        Sdl().StartTextInput();
    else
        Sdl().StopTextInput();
}

}

void Open()
{
    if (window)
        return ReadSize();

    OpenDisplay();
    CreateWindowWithContext();
    ReadSize();
    ReadDisplayRate();
    Device::HasScreenKeyboard = Sdl().HasScreenKeyboardSupport() == SDL_TRUE;
    Device::Browser = [](const std::string& address) { return Sdl().OpenURL(address.c_str()) == 0; };
}

void* GlFunction(const char* name) { return Sdl().GL_GetProcAddress(name); }

// The loop sleeps until a deadline, so time spent here comes off its sleep: nothing waits twice, and a driver that only
// claims to wait does no harm.
void Swap()
{
    if (const int wanted = WantedSwapInterval(); swapInterval != wanted)
    {
        swapInterval = wanted;
        Sdl().GL_SetSwapInterval(swapInterval);
    }
    Sdl().GL_SwapWindow(window);
}

bool IsMinimised() { return window && (Sdl().GetWindowFlags(window) & (SDL_WINDOW_MINIMIZED | SDL_WINDOW_HIDDEN)); }

void ReadEvents()
{
    if (!window)
        return;

    FollowTextEntry();
    for (SDL_Event event; Sdl().PollEvent(&event);)
    {
        if (event.type == SDL_QUIT)
            RequestQuit();
        else if (event.type == SDL_WINDOWEVENT)
            ReadWindowEvent(event.window);
        else
            QueueWindowInput(event, sizeInMouseUnits);
    }
}

}
