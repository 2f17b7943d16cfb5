/*
 * Converts colours between hexadecimal text and four floats, by way of one 32-bit number that
 * holds red in its top byte and alpha in its lowest.
 */
#include "engine/base/color.h"

#include "engine/base/numbers.h"

#include <algorithm>
#include <charconv>
#include <cstdint>
#include <fmt/format.h>

namespace Lib::Engine
{

std::optional<Color> Color::TryParse(std::string_view text)
{
    if (!text.starts_with('#') || (text.size() != 7 && text.size() != 9))
        return {};
    std::uint32_t digits = 0;
    const auto* end = text.data() + text.size();
    // Parsing stops at the first character that is no hex digit, so the whole text must have been
    // used up.
    if (std::from_chars(text.data() + 1, end, digits, 16).ptr != end)
        return {};
    // Without alpha the colour is opaque: "#102030" becomes 0x102030FF.
    if (text.size() == 7)
        digits = digits << 8 | 0xFF;
    auto part = [&](int shift) { return static_cast<float>(digits >> shift & 0xFF) / 255; };
    return Color{part(24), part(16), part(8), part(0)};
}

std::string Color::ToHex() const
{
    auto byte = [](float part) { return RoundTo<std::int32_t>(std::clamp(part, 0.0f, 1.0f) * 255); };
    return fmt::format("#{:02X}{:02X}{:02X}", byte(R), byte(G), byte(B));
}

}
