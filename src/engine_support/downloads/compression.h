#pragma once

#include "engine/assets/gzip.h"

namespace Lib::Engine::Utils
{

// Baked graphs of the path search are stored packed.
struct Compression
{
    static std::vector<std::uint8_t> Compress(std::span<const std::uint8_t> data) { return Gzip(data); }

    // Data that is damaged, or larger than `mostBytes`, is a FormatError.
    static std::vector<std::uint8_t> Decompress(std::span<const std::uint8_t> data,
                                                std::size_t mostBytes = std::numeric_limits<std::size_t>::max())
    {
        return Ungzip(data, mostBytes);
    }
};

}
