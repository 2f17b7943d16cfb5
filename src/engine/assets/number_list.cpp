#include "engine/assets/number_list.h"

#include "engine/base/error.h"

#include <bit>
#include <cstring>
#include <zlib.h>

namespace Lib::Engine
{

namespace
{

static_assert(std::endian::native == std::endian::little);

constexpr std::string_view mark = "gz:";
constexpr std::string_view digits = "ABCDEFGHIJKLMNOPQRSTUVWXYZabcdefghijklmnopqrstuvwxyz0123456789+/";

// gzip instead of bare deflate
constexpr int gzipWindow = 15 + 16;

// A damaged text must not fill the memory.
constexpr std::size_t mostBytes = 256u << 20;

std::string ToBase64(std::string_view bytes)
{
    std::string text;
    for (std::size_t i = 0; i < bytes.size(); i += 3)
    {
        std::uint32_t group = 0;
        for (std::size_t k = 0; k < 3; ++k)
            group = group << 8 | (i + k < bytes.size() ? static_cast<unsigned char>(bytes[i + k]) : 0u);
        for (std::size_t k = 0; k < 4; ++k)
            text += i + k <= bytes.size() ? digits[group >> (18 - 6 * k) & 63] : '=';
    }
    return text;
}

bool FromBase64(std::string_view text, std::string& bytes)
{
    while (text.ends_with('='))
        text.remove_suffix(1);
    std::uint32_t group = 0;
    int bits = 0;
    for (char c : text)
    {
        auto digit = digits.find(c);
        if (digit == std::string_view::npos)
            return false;
        group = group << 6 | static_cast<std::uint32_t>(digit);
        bits += 6;
        if (bits >= 8)
        {
            bits -= 8;
            bytes += static_cast<char>(group >> bits & 0xFF);
        }
    }
    return true;
}

bool Inflate(std::string& packed, std::string& bytes)
{
    z_stream stream{};
    if (inflateInit2(&stream, gzipWindow) != Z_OK)
        return false;
    stream.next_in = reinterpret_cast<Bytef*>(packed.data());
    stream.avail_in = static_cast<uInt>(packed.size());
    int result = Z_OK;
    while (result == Z_OK && bytes.size() < mostBytes)
    {
        char part[1 << 14];
        stream.next_out = reinterpret_cast<Bytef*>(part);
        stream.avail_out = sizeof part;
        result = inflate(&stream, Z_NO_FLUSH);
        bytes.append(part, sizeof part - stream.avail_out);
    }
    inflateEnd(&stream);
    return result == Z_STREAM_END;
}

}

bool IsPackedList(std::string_view text) { return text.starts_with(mark); }

bool UnpackList(void* list, const TypeInfo& type, std::string_view text)
{
    std::string packed, bytes;
    text.remove_prefix(mark.size());
    if (!FromBase64(text, packed) || !Inflate(packed, bytes) || bytes.size() % type.Element->Size != 0)
        return false;
    const auto wanted = bytes.size() / type.Element->Size;
    std::size_t count = 0;
    if (type.List->Resize)
        type.List->Resize(list, wanted);
    auto* elements = type.List->Elements(list, count);
    if (count != wanted)
        return false;
    if (!bytes.empty())
        std::memcpy(elements, bytes.data(), bytes.size());
    return true;
}

std::string PackList(const void* list, const TypeInfo& type)
{
    std::size_t count = 0;
    auto* elements = type.List->Elements(list, count);
    z_stream stream{};
    if (deflateInit2(&stream, Z_BEST_COMPRESSION, Z_DEFLATED, gzipWindow, 9, Z_DEFAULT_STRATEGY) != Z_OK)
        throw InvalidOperationError("A list of numbers could not be packed.");
    const auto size = count * type.Element->Size;
    std::string packed(deflateBound(&stream, size), '\0');
    stream.next_in = static_cast<Bytef*>(elements);
    stream.avail_in = static_cast<uInt>(size);
    stream.next_out = reinterpret_cast<Bytef*>(packed.data());
    stream.avail_out = static_cast<uInt>(packed.size());
    const int result = deflate(&stream, Z_FINISH);
    packed.resize(stream.total_out);
    deflateEnd(&stream);
    if (result != Z_STREAM_END)
        throw InvalidOperationError("A list of numbers could not be packed.");
    return std::string(mark) + ToBase64(packed);
}

}
