#include "engine/device/device.h"
#include "engine/device/device_error.h"
#include "engine/device/graphics_mode.h"
#include "engine/device/shared_library.h"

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
