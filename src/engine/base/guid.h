#pragma once

#include <array>
#include <compare>
#include <cstdint>
#include <functional>
#include <optional>
#include <span>
#include <string>
#include <string_view>

namespace Lib::Engine
{

class Guid
{
public:
    // in the order in which the text shows them
    std::array<uint8_t, 16> Digits{};

    // A random one from the system's secure source: some are login identities.
    static Guid New();

    // 8-4-4-4-12 or 32 bare digits, in any case; else a FormatError
    static Guid Parse(std::string_view text);
    static std::optional<Guid> TryParse(std::string_view text);

    // Peers exchange the first group as a little-endian 32-bit number, the next two as little-endian 16-bit ones, the
    // rest in order.
    static Guid FromBytes(std::span<const uint8_t, 16> bytes);
    std::array<uint8_t, 16> ToBytes() const;

    bool IsZero() const { return *this == Guid(); }

    // 8-4-4-4-12 in lower case
    std::string ToString() const;

    // the 32 digits without hyphens
    std::string ToDigitText() const;

    auto operator<=>(const Guid&) const = default;
};

}

template <>
struct std::hash<Lib::Engine::Guid>
{
    size_t operator()(const Lib::Engine::Guid& guid) const noexcept
    {
        return std::hash<std::string_view>()({reinterpret_cast<const char*>(guid.Digits.data()), guid.Digits.size()});
    }
};
