#pragma once

#include "engine/base/color.h"

#include <cstdint>

namespace Lib::Engine
{

// A pixel, or the colour of a vertex: each part from 0 to 255.
struct Color32
{
    std::uint8_t R = 0;
    std::uint8_t G = 0;
    std::uint8_t B = 0;
    std::uint8_t A = 0;

    static constexpr Color32 White() { return {255, 255, 255, 255}; }

    // the nearest one
    static Color32 From(const Color& color);

    bool operator==(const Color32&) const = default;
};

}
