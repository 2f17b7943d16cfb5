#pragma once

#include "engine/assets/gzip.h"

namespace Lib::Engine::Utils
{

// Baked graphs of the path search are stored packed.
struct Compression
{
    static std::vector<std::uint8_t> Compress(std::span<const std::uint8_t> data) { return Gzip(data); }

    // Damaged data is a FormatError.
    static std::vector<std::uint8_t> Decompress(std::span<const std::uint8_t> data) { return Ungzip(data); }
};

}
