#include "engine/assets/gzip.h"

#include "engine/base/error.h"
#include "engine/base/numbers.h"

#include <algorithm>
#include <memory>
#include <ranges>
#include <zlib.h>

namespace Lib::Engine
{

namespace
{

// gzip instead of bare deflate
constexpr int gzipWindow = 15 + 16;

void SetInput(z_stream& stream, std::span<const std::uint8_t> data)
{
    stream.next_in = const_cast<Bytef*>(data.data());
    stream.avail_in = RoundToChecked<uInt>(data.size());
}

// The stream ends with its length, little-endian. Deflate makes nothing smaller than a 1032nd, so a wrong length does
// no harm.
std::size_t UnpackedLength(std::span<const std::uint8_t> data)
{
    std::size_t length = 0;
    for (auto byte : data.last(std::min<std::size_t>(data.size(), 4)) | std::views::reverse)
        length = length << 8 | byte;
    return std::min(length, data.size() * 1032);
}

}

std::vector<std::uint8_t> Gzip(std::span<const std::uint8_t> data, GzipLevel level)
{
    z_stream stream{};
    SetInput(stream, data);
    const int number = level == GzipLevel::Smallest ? Z_BEST_COMPRESSION : Z_DEFAULT_COMPRESSION;
    if (deflateInit2(&stream, number, Z_DEFLATED, gzipWindow, 9, Z_DEFAULT_STRATEGY) != Z_OK)
        throw InvalidOperationError("The data could not be packed.");
    std::unique_ptr<z_stream, int (*)(z_stream*)> end(&stream, deflateEnd);

    std::vector<std::uint8_t> packed(deflateBound(&stream, data.size()));
    stream.next_out = packed.data();
    stream.avail_out = RoundToChecked<uInt>(packed.size());
    if (deflate(&stream, Z_FINISH) != Z_STREAM_END)
        throw InvalidOperationError("The data could not be packed.");
    packed.resize(stream.total_out);
    return packed;
}

std::vector<std::uint8_t> Ungzip(std::span<const std::uint8_t> data, std::size_t mostBytes)
{
    z_stream stream{};
    SetInput(stream, data);
    if (inflateInit2(&stream, gzipWindow) != Z_OK)
        throw InvalidOperationError("The data could not be unpacked.");
    std::unique_ptr<z_stream, int (*)(z_stream*)> end(&stream, inflateEnd);

    std::vector<std::uint8_t> bytes;
    bytes.reserve(std::min(UnpackedLength(data), mostBytes));
    while (true)
    {
        std::uint8_t part[1 << 14];
        stream.next_out = part;
        stream.avail_out = sizeof part;
        const int result = inflate(&stream, Z_NO_FLUSH);
        bytes.insert(bytes.end(), part, stream.next_out);

        if ((result != Z_OK && result != Z_STREAM_END) || bytes.size() > mostBytes)
            throw FormatError("The data is no whole gzip stream.");
        if (result == Z_OK)
            continue;
        if (stream.avail_in == 0)
            return bytes;

        // a stream may consist of several parts, each with a head and an end of its own
        inflateReset(&stream);
    }
}

}
