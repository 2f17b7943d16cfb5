/*
 * Packs a message into one MessagePack extension value, which holds the message's length as an
 * integer and then an LZ4 block, and unpacks it again. Messages below the threshold travel as they
 * are, so the reading side tells the two forms apart by the extension's type alone. StatedLength
 * stops after the claimed length, while UnpackMessage checks that claim before it allocates and
 * decompresses.
 */
#include "engine/net/message_compression.h"

#include "engine/base/error.h"
#include "engine/net/message_pack_reader.h"

#include <fmt/format.h>
#include <lz4.h>

#include <algorithm>

namespace Lib::Engine
{

namespace
{

constexpr std::size_t ShortestCompressed = 64;
constexpr std::int8_t CompressedType = 99;

// The header of the extension value, in the shortest form for its length; then the message's length.
std::size_t WriteHeader(std::uint8_t* to, std::size_t messageLength, std::size_t blockLength)
{
    std::uint8_t* at = to;
    // The extension's content is the message length in five bytes (0xD2 and four more), then the
    // block.
    const std::size_t length = 5 + blockLength;
    // Writes the lowest bytes of a value, highest first. A length of 300 gives 0xC8012C, which
    // goes out as C8 01 2C: the code, then the length.
    const auto write = [&](std::size_t value, int bytes) {
        while (bytes-- > 0)
            *at++ = static_cast<std::uint8_t>(value >> (8 * bytes));
    };
    if (length == 16) // the shortest one: 64 bytes make a block of 11 at least
        write(0xD8, 1);
    else if (length <= 0xFF)
        write(0xC700 | length, 2);
    else if (length <= 0xFFFF)
        write(0xC80000 | length, 3);
    else
        write(0xC900000000 | length, 5);
    write(CompressedType, 1);
    write(0xD2, 1);
    write(messageLength, 4);
    return static_cast<std::size_t>(at - to);
}

}

std::vector<std::uint8_t> PackMessage(std::span<const std::uint8_t> message)
{
    if (message.size() > LongestMessage)
        throw ArgumentError(
            fmt::format("A message of {} bytes is too long: {} is the limit.", message.size(), LongestMessage),
            "message");
    if (message.size() < ShortestCompressed)
        return {message.begin(), message.end()};

    // The header's length is known after compressing. So the block lands behind room for the longest one.
    constexpr std::size_t longestHeader = 11;
    // The limit checked above keeps the casts to int exact. With LZ4_compressBound as room,
    // compressing cannot fail for lack of space.
    const int room = LZ4_compressBound(static_cast<int>(message.size()));
    std::vector<std::uint8_t> packed(longestHeader + static_cast<std::size_t>(room));
    const int block = LZ4_compress_default(reinterpret_cast<const char*>(message.data()),
                                           reinterpret_cast<char*>(packed.data() + longestHeader),
                                           static_cast<int>(message.size()), room);
    const std::size_t header = WriteHeader(packed.data(), message.size(), static_cast<std::size_t>(block));
    // Closes the gap between header and block. A message of 100 bytes with a block of 40 has a
    // header of 8 bytes, so the block moves from offset 11 to 8.
    std::copy_n(packed.begin() + longestHeader, block, packed.begin() + static_cast<std::ptrdiff_t>(header));
    packed.resize(header + static_cast<std::size_t>(block));
    return packed;
}

std::size_t StatedLength(std::span<const std::uint8_t> bytes)
{
    try
    {
        const auto extension = MessagePackReader(bytes).TryReadExtension();
        if (!extension || extension->Type != CompressedType)
            return 0;
        const auto length = MessagePackReader(extension->Content).ReadInteger<std::int32_t>();
        // A negative claim counts as 0.
        return std::min(static_cast<std::size_t>(std::max(length, 0)), LongestMessage);
    }
    catch (const Error&)
    {
        return 0; // unpacking it will tell what is wrong
    }
}

std::vector<std::uint8_t> UnpackMessage(std::span<const std::uint8_t> bytes)
{
    const auto extension = MessagePackReader(bytes).TryReadExtension();
    if (!extension || extension->Type != CompressedType)
        return {bytes.begin(), bytes.end()};

    MessagePackReader content(extension->Content);
    const auto length = content.ReadInteger<std::int32_t>();
    // This comes before the allocation, so a forged length cannot ask for more than
    // LongestMessage.
    if (length < 1 || static_cast<std::size_t>(length) > LongestMessage)
        throw FormatError(fmt::format("A packed message claims {} bytes.", length));

    // The length may come in any integer form, so the block starts where the reader stopped, not
    // at a fixed offset.
    const auto block = extension->Content.subspan(content.Position());
    std::vector<std::uint8_t> message(static_cast<std::size_t>(length));
    const int unpacked =
        LZ4_decompress_safe(reinterpret_cast<const char*>(block.data()), reinterpret_cast<char*>(message.data()),
                            static_cast<int>(block.size()), length);
    // LZ4 returns a negative number for a malformed block and a smaller one when the block holds
    // less than claimed; both end here.
    if (unpacked != length)
        throw FormatError("A packed message is damaged.");
    return message;
}

}
