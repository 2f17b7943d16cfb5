#pragma once

#include <cstddef>
#include <cstdint>
#include <limits>
#include <span>
#include <vector>

namespace Lib::Engine
{

enum class GzipLevel
{
    Default,
    Smallest,
};

// One whole gzip stream.
std::vector<std::uint8_t> Gzip(std::span<const std::uint8_t> data, GzipLevel level = GzipLevel::Default);

// All that a gzip stream holds, whoever wrote it. A stream that is damaged, cut off or larger than `mostBytes` is a
// FormatError.
std::vector<std::uint8_t> Ungzip(std::span<const std::uint8_t> data,
                                 std::size_t mostBytes = std::numeric_limits<std::size_t>::max());

}
