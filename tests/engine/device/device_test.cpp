#include "engine/device/device.h"
#include "engine/device/device_error.h"
#include "engine/device/graphics_mode.h"
#include "engine/device/shared_library.h"
#include "engine/device/window_input.h"
#include "engine/input/input.h"

#include <SDL2/SDL.h>

#include <cstdlib>
#include <gtest/gtest.h>

using namespace Lib::Engine;

static std::string Complaint(void (*action)())
{
    try
    {
        action();
        return "none";
    }
    catch (const DeviceError& error)
    {
        return error.Message();
    }
}

// Addresses come from servers, and the system would start whatever another scheme or an option names.
TEST(Device, OpensOnlyWebAndMailAddresses)
{
    const struct
    {
        std::string Address;
        bool IsOpened;
    } cases[] = {
        {"https://example.org/a?b=c", true},
        {"HTTP://example.org", true},
        {"mailto:help@example.org", true},
        {"file:///etc/passwd", false},
        {"--version https://example.org", false},
        {"https://example.org\nfile:///", false},
        {"https://", false},
        {"", false},
    };
    Device::Browser = [](const std::string&) { return true; };
    for (auto& c : cases)
        EXPECT_EQ(Device::OpenAddress(c.Address), c.IsOpened) << c.Address;
    Device::Browser = nullptr;
}

TEST(Device, AMissingLibraryNamesItsPackage)
{
    EXPECT_EQ(Complaint([] { SharedLibrary("libabsent.so.1", "libabsent1"); }),
              "The library libabsent.so.1 is missing: install the Debian package libabsent1.");
}

TEST(Device, ADriverThatShowsNothingIsNoDisplay)
{
    setenv("SDL_VIDEODRIVER", "dummy", 1);
    EXPECT_EQ(Complaint([] { StartGraphicsMode(GraphicsMode::Window); }), "There is no display to open a window on.");
    EXPECT_EQ(CurrentGraphicsMode(), GraphicsMode::None);
}

TEST(Device, CommandsInATextGoByWhatTheKeyPrintsAndTheGameByItsPlace)
{
    const struct
    {
        SDL_Scancode Place;
        SDL_Keycode Print;
        Key InText, InGame;
    } cases[] = {
        {SDL_SCANCODE_Q, SDLK_a, Key::A, Key::Q},            // France
        {SDL_SCANCODE_PERIOD, SDLK_v, Key::V, Key::None},    // Dvorak
        {SDL_SCANCODE_C, SDL_Keycode(U'с'), Key::C, Key::C}, // Russia
    };
    auto press = [](auto& c) {
        SDL_Event event{.type = SDL_KEYDOWN};
        event.key.keysym.scancode = c.Place;
        event.key.keysym.sym = c.Print;
        QueueWindowInput(event, {1280, 720});
        Input::ReadQueue();
    };
    auto keyOf = [](std::span<const InputEvent> events) { return events.empty() ? Key::None : events.front().Key; };

    for (auto& c : cases)
    {
        Input::Reset();
        press(c);
        EXPECT_EQ(keyOf(Input::Events()), c.InGame) << &c - cases;

        const TextEntry text;
        press(c);
        EXPECT_EQ(keyOf(text.Events()), c.InText) << &c - cases;
    }
    Input::Reset();
}
