#pragma once

#include <optional>
#include <string>
#include <string_view>

namespace Lib::Engine
{

// Each part from 0 to 1.
struct Color
{
    float R = 0;
    float G = 0;
    float B = 0;
    float A = 0;

    static constexpr Color White() { return {1, 1, 1, 1}; }
    static constexpr Color Black() { return {0, 0, 0, 1}; }

    // "#rrggbb" or "#rrggbbaa"
    static std::optional<Color> TryParse(std::string_view text);
    // "#RRGGBB", as texts name colours in their tags
    std::string ToHex() const;

    bool operator==(const Color&) const = default;
};

}
