/*
 * Turns the memory of a number list into gzipped base64 text behind a mark, and back. UnpackList
 * cuts the mark off without looking, so IsPackedList must have answered true for the text before.
 */
#include "engine/assets/number_list.h"

#include "engine/assets/gzip.h"
#include "engine/base/error.h"

#include <bit>
#include <cstring>
#include <span>
#include <vector>

namespace Lib::Engine
{

namespace
{

// Elements are copied byte for byte, so memory must have the same byte order as the text.
static_assert(std::endian::native == std::endian::little);

constexpr std::string_view mark = "gz:";
constexpr std::string_view digits = "ABCDEFGHIJKLMNOPQRSTUVWXYZabcdefghijklmnopqrstuvwxyz0123456789+/";

// A damaged text must not fill the memory.
constexpr std::size_t mostBytes = 256u << 20;

std::string ToBase64(std::span<const std::uint8_t> bytes)
{
    std::string text;
    for (std::size_t i = 0; i < bytes.size(); i += 3)
    {
        std::uint32_t group = 0;
        // Bytes missing at the end count as zeros, and digits made of nothing else become '='. The
        // single byte 0x4D gives the group 0x4D0000 and the text "TQ==".
        for (std::size_t k = 0; k < 3; ++k)
            group = group << 8 | (i + k < bytes.size() ? bytes[i + k] : 0u);
        for (std::size_t k = 0; k < 4; ++k)
            text += i + k <= bytes.size() ? digits[group >> (18 - 6 * k) & 63] : '=';
    }
    return text;
}

bool FromBase64(std::string_view text, std::vector<std::uint8_t>& bytes)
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
        // Bits too few for a byte wait for the next digit, and at the end they are dropped: "TQ"
        // brings 12 bits, of which 8 make 0x4D and 4 are left.
        if (bits >= 8)
        {
            bits -= 8;
            bytes.push_back(static_cast<std::uint8_t>(group >> bits));
        }
    }
    return true;
}

}

bool IsPackedList(std::string_view text) { return text.starts_with(mark); }

bool UnpackList(void* list, const TypeInfo& type, std::string_view text)
{
    std::vector<std::uint8_t> packed, bytes;
    text.remove_prefix(mark.size());
    if (!FromBase64(text, packed))
        return false;
    try
    {
        bytes = Ungzip(packed, mostBytes);
    }
    catch (const FormatError&)
    {
        return false;
    }
    if (bytes.size() % type.Element->Size != 0)
        return false;

    const auto wanted = bytes.size() / type.Element->Size;
    std::size_t count = 0;
    // A list that cannot be resized must already have the wanted number of elements, or the text
    // is refused below.
    if (type.List->Resize)
        type.List->Resize(list, wanted);
    auto* elements = type.List->Elements(list, count);
    if (count != wanted)
        return false;
    // An empty list may have no memory, and memcpy must not get a null pointer even for 0 bytes.
    if (!bytes.empty())
        std::memcpy(elements, bytes.data(), bytes.size());
    return true;
}

std::string PackList(const void* list, const TypeInfo& type)
{
    std::size_t count = 0;
    auto* elements = static_cast<const std::uint8_t*>(type.List->Elements(list, count));
    return std::string(mark) + ToBase64(Gzip({elements, count * type.Element->Size}, GzipLevel::Smallest));
}

}
