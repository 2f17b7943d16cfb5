/*
 * Decodes MessagePack front to back without copying. Each method looks at the code byte, picks the
 * form, and consumes bytes through Take, the one place that moves _rest forward. A wrong code ends
 * in Fail before anything is consumed, and input that is too short ends in Peek or Take. Texts,
 * bytes and extensions are returned as views into the caller's memory.
 */
#include "engine/net/message_pack_reader.h"

#include "engine/base/error.h"
#include "engine/base/text.h"

#include <fmt/format.h>

#include <bit>

namespace Lib::Engine
{

// Reads the first remaining byte, so it may be called only after Peek has shown that there is one,
// and before Take moves past it.
void MessagePackReader::Fail(std::string_view expected) const
{
    throw FormatError(fmt::format("Expected {} at byte {}, found code {:02x}.", expected, Position(), _rest[0]));
}

std::uint8_t MessagePackReader::Peek() const
{
    if (_rest.empty())
        throw FormatError("The message ends too early.");
    return _rest[0];
}

std::span<const std::uint8_t> MessagePackReader::Take(std::size_t count)
{
    if (count > _rest.size())
        throw FormatError("The message ends too early.");
    const auto taken = _rest.first(count);
    _rest = _rest.subspan(count);
    return taken;
}

std::uint64_t MessagePackReader::TakeNumber(std::size_t size)
{
    std::uint64_t value = 0;
    // The highest byte comes first: 01 2C gives 1 * 256 + 44 = 300.
    for (const std::uint8_t byte : Take(size))
        value = value << 8 | byte;
    return value;
}

bool MessagePackReader::TryReadNil()
{
    // At the end of the bytes Peek throws, so a missing value is not mistaken for nil.
    if (Peek() != 0xC0)
        return false;
    Take(1);
    return true;
}

bool MessagePackReader::ReadBool()
{
    if (Peek() != 0xC2 && Peek() != 0xC3)
        Fail("a truth value");
    return Take(1)[0] == 0xC3;
}

// The result is the value in 64 bits, negative ones in two's complement; the caller narrows it
// after the check below.
std::uint64_t MessagePackReader::ReadInteger(std::size_t size, bool isSigned)
{
    const std::uint8_t code = Peek();
    std::uint64_t value = 0;
    bool isNegative = false;
    if (code < 0x80 || code >= 0xE0)
    {
        // Here the code is the value itself. Going through int8_t turns 0x05 into 5 and 0xFF into
        // -1, with the sign spread over all 64 bits.
        value = static_cast<std::uint64_t>(static_cast<std::int8_t>(Take(1)[0]));
        isNegative = code >= 0xE0;
    }
    else if (code >= 0xCC && code <= 0xD3)
    {
        Take(1);
        // The low two bits of the code give the size for unsigned and signed forms alike: 0xCD and
        // 0xD1 both end in 01, so two bytes follow.
        const std::size_t stored = std::size_t{1} << (code & 3);
        value = TakeNumber(stored);
        if (code >= 0xD0)
        {
            // spread the sign over all 64 bits
            const int unused = 64 - 8 * static_cast<int>(stored);
            value = static_cast<std::uint64_t>(static_cast<std::int64_t>(value << unused) >> unused);
            isNegative = static_cast<std::int64_t>(value) < 0;
        }
    }
    else
        Fail("an integer");

    // what is left of the bits that a value of this size can use
    const int bits = 8 * static_cast<int>(size) - (isSigned ? 1 : 0);
    // For int8_t, bits is 7: 200 >> 7 is 1 and gets refused. Negative values are inverted first:
    // -128 becomes 127 and fits, -129 becomes 128 and does not. A shift by 64 would be undefined,
    // hence the separate case.
    const std::uint64_t excess = bits == 64 ? 0 : (isNegative ? ~value : value) >> bits;
    // The second test is needed because -1 inverts to 0 and so shows no excess, even for an
    // unsigned target.
    if (excess != 0 || (isNegative && !isSigned))
        throw FormatError(fmt::format("An integer before byte {} does not fit into {} bytes.", Position(), size));
    return value;
}

double MessagePackReader::ReadNumber()
{
    const std::uint8_t code = Peek();
    if (code == 0xCA)
    {
        Take(1);
        return std::bit_cast<float>(static_cast<std::uint32_t>(TakeNumber(4)));
    }
    if (code == 0xCB)
    {
        Take(1);
        return std::bit_cast<double>(TakeNumber(8));
    }
    if (code == 0xCF) // the one form whose values may exceed the signed ones
        return static_cast<double>(ReadInteger<std::uint64_t>());
    // Codes that are no number are refused in there. Integers beyond 2^53 may be rounded.
    return static_cast<double>(ReadInteger<std::int64_t>());
}

// Leaves out the UTF-8 check, which ReadText adds; so Skip accepts a text that ReadText would
// refuse.
std::span<const std::uint8_t> MessagePackReader::TakeText()
{
    const std::uint8_t code = Peek();
    std::size_t length = code & 0x1F;
    if (code >= 0xD9 && code <= 0xDB)
    {
        Take(1);
        // 0xD9, 0xDA and 0xDB announce a length of one, two and four bytes.
        length = TakeNumber(std::size_t{1} << (code - 0xD9));
    }
    else if (code >= 0xA0 && code < 0xC0)
        Take(1);
    else
        Fail("a text");
    return Take(length);
}

std::string_view MessagePackReader::ReadText()
{
    const auto bytes = TakeText();
    const std::string_view text(reinterpret_cast<const char*>(bytes.data()), bytes.size());
    if (!IsValidUtf8(text))
        throw FormatError("A text is no valid UTF-8.");
    return text;
}

std::span<const std::uint8_t> MessagePackReader::ReadBytes()
{
    const std::uint8_t code = Peek();
    if (code < 0xC4 || code > 0xC6)
        Fail("bytes");
    Take(1);
    return Take(TakeNumber(std::size_t{1} << (code - 0xC4)));
}

std::size_t MessagePackReader::ReadArrayHeader()
{
    const std::uint8_t code = Peek();
    std::size_t count = code & 0x0F;
    if (code == 0xDC || code == 0xDD)
    {
        Take(1);
        count = TakeNumber(code == 0xDC ? 2 : 4);
    }
    else if (code >= 0x90 && code < 0xA0)
        Take(1);
    else
        Fail("an array");

    // An element takes at least one byte, so a larger count cannot be true.
    if (count > _rest.size())
        throw FormatError(fmt::format("An array claims {} elements in {} bytes.", count, _rest.size()));
    return count;
}

std::size_t MessagePackReader::ReadMapHeader()
{
    const std::uint8_t code = Peek();
    std::size_t count = code & 0x0F;
    if (code == 0xDE || code == 0xDF)
    {
        Take(1);
        count = TakeNumber(code == 0xDE ? 2 : 4);
    }
    else if (code >= 0x80 && code < 0x90)
        Take(1);
    else
        Fail("a map");

    // An entry needs at least two bytes, one for the key and one for the value. Dividing the rest
    // avoids doubling an unchecked count.
    if (count > _rest.size() / 2)
        throw FormatError(fmt::format("A map claims {} entries in {} bytes.", count, _rest.size()));
    return count;
}

std::optional<MessagePackReader::Extension> MessagePackReader::TryReadExtension()
{
    // Empty input is treated like nil: no extension, and no exception as from Peek.
    const std::uint8_t code = _rest.empty() ? 0xC0 : _rest[0];
    std::size_t length = 0;
    if (code >= 0xD4 && code <= 0xD8)
    {
        Take(1);
        // These five codes carry no length field; 0xD4 to 0xD8 mean 1, 2, 4, 8 and 16 bytes.
        length = std::size_t{1} << (code - 0xD4);
    }
    else if (code >= 0xC7 && code <= 0xC9)
    {
        Take(1);
        length = TakeNumber(std::size_t{1} << (code - 0xC7));
    }
    else
        return {};

    const auto type = static_cast<std::int8_t>(Take(1)[0]);
    return Extension{type, Take(length)};
}

// Counts what is still to come instead of calling itself: a message can open an array with each byte.
void MessagePackReader::Skip()
{
    // For 92 01 91 02, open goes from 1 to 2 after the outer array, to 1 after the number, stays
    // at 1 for the inner array and reaches 0 after the last number.
    for (std::uint64_t open = 1; open > 0; --open)
    {
        const std::uint8_t code = Peek();
        // Only 0xCF can hold more than a signed 64-bit integer, so with this choice no integer is
        // refused. The later branches rely on the earlier ones: code < 0x90 means a map only
        // because smaller codes are caught here.
        if (code < 0x80 || code >= 0xE0 || (code >= 0xCC && code <= 0xD3))
            ReadInteger(8, code != 0xCF);
        else if ((code >= 0xA0 && code < 0xC0) || (code >= 0xD9 && code <= 0xDB))
            TakeText();
        else if (code < 0x90 || code == 0xDE || code == 0xDF)
            open += 2 * ReadMapHeader();
        else if (code < 0xA0 || code == 0xDC || code == 0xDD)
            open += ReadArrayHeader();
        else if (code >= 0xC4 && code <= 0xC6)
            ReadBytes();
        else if (code == 0xCA || code == 0xCB)
            ReadNumber();
        else if (code == 0xC0 || code == 0xC2 || code == 0xC3)
            Take(1);
        else if (!TryReadExtension())
            Fail("a value"); // 0xC1 is never used
    }
}

}
