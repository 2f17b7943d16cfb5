/*
 * Turns hex numbers into colours at compile time and offers a fixed list of them for debugging.
 */
#pragma once

#include "engine/base/color.h"

#include <array>
#include <cstdint>

namespace Lib::Engine
{

// of 0xRRGGBB
constexpr Color Rgb(std::uint32_t hex)
{
    // The shift binds before the mask. For 0xC55A11 the parts are 197, 90 and 17, which gives
    // about 0.77, 0.35 and 0.07.
    auto part = [&](int shift) { return static_cast<float>(hex >> shift & 0xFF) / 255; };
    return {part(16), part(8), part(0), 1};
}

struct ColorsExtensions
{
    // easy to tell apart
    static constexpr std::array DEBUG_COLORS{
        Rgb(0xFF0000),
        Color{0, 0.4392157f, 0.85333335f, 1},
        Color{1, 0.2f, 0.85333335f, 1},
        Rgb(0xFFFF00),
        Rgb(0xC55A11),
        Rgb(0xCC0099),
        Rgb(0x000000),
        Rgb(0xFFFFFF),
        Rgb(0x0B910F),
        Rgb(0xFF4500),
        Rgb(0x808080),
        Rgb(0xF0FFFF),
        Rgb(0x8CEE90),
        Rgb(0x800000),
        Rgb(0x00FF00),
        Rgb(0xF5DEB3),
        Rgb(0xDAA516),
        Rgb(0xFA8072),
        Rgb(0xD2691E),
        Rgb(0x9E745B),
        Rgb(0x002060),
        Rgb(0x00FF7F),
        Rgb(0x40E0D0),
        Rgb(0x00FFFF),
        Rgb(0xDC133C),
        Rgb(0xC0C0C0),
        Rgb(0xC00000),
        Rgb(0x000080),
        Rgb(0xDA70D6),
        Rgb(0x008080),
    };
    // The array takes its length from the list, so adding or dropping a colour stops the build
    // until this number is changed too.
    static_assert(DEBUG_COLORS.size() == 30);
};

}
