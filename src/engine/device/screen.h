#pragma once

#include "engine/base/rect.h"

#include <optional>

namespace Lib::Engine
{

// The picture that the program draws, in pixels from the bottom left corner. The window reports its size;
// a program that draws off the screen sets it.
struct Screen
{
    static constexpr int FirstWidth = 1280;
    static constexpr int FirstHeight = 720;

    static inline float Width = 0;
    static inline float Height = 0;

    // What no notch or rounded corner covers; where the device doesn't say, all of it.
    static Rect SafeArea() { return _safeArea.value_or(Rect{0, 0, Width, Height}); }
    static void SetSafeArea(std::optional<Rect> area) { _safeArea = area; }

private:
    static inline std::optional<Rect> _safeArea;
};

}
