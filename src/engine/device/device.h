#pragma once

#include <cstdint>
#include <functional>
#include <string>

namespace Lib::Engine
{

// What the program asks of the device itself. The port to a platform and its window fill in what they have; the rest
// stays as it is here.
struct Device
{
    // the system's API level, 0 anywhere else
    static inline int AndroidLevel = 0;

    // vibrates for so many milliseconds
    static inline std::function<void(std::int64_t)> Vibrator;

    // puts a text on the system's clipboard
    static inline std::function<void(const std::string&)> Clipboard;
};

}
