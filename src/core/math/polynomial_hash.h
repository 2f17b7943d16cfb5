#pragma once

#include <bit>
#include <cstdint>

namespace Lib::Engine::Mathematics
{

// A hash of the numbers added, in their order. It is the same on every machine.
class PolynomialHash
{
public:
    static constexpr std::int32_t POW = 1000000007;
    static constexpr std::int32_t C = 239017;

    constexpr explicit PolynomialHash(std::int32_t initVal) : _hash(initVal) {}

    constexpr void AddInt(std::int32_t val)
    {
        // wraps, which only unsigned numbers may
        _hash =
            static_cast<std::int32_t>((static_cast<std::uint32_t>(_hash) + C) * POW + static_cast<std::uint32_t>(val));
    }

    // equal floats give equal hashes, so both zeros do
    constexpr void AddFloat(float val) { AddInt(val == 0 ? 0 : std::bit_cast<std::int32_t>(val)); }

    constexpr std::int32_t GetHashCode() const { return _hash; }

private:
    std::int32_t _hash;
};

}
