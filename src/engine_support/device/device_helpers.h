#pragma once

#include "engine/device/device.h"

#include <cstdint>

namespace Lib::Engine
{

struct AndroidHelpers
{
    // 0 on other systems
    static int GetCurrentAndroidVersion() { return Device::AndroidLevel; }
    static bool IsCurrentAndroidVersionOreoAndAbove() { return GetCurrentAndroidVersion() > 25; }
};

// Does nothing on a device that cannot vibrate.
struct Vibration
{
    static void ShortVibration() { Vibrate(40); }

    static void Vibrate(std::int64_t milliseconds)
    {
        if (Device::Vibrator)
            Device::Vibrator(milliseconds);
    }
};

}
