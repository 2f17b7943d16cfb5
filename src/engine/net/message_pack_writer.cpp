/*
 * Appends encoded values to one growing buffer. The public methods choose a form by the value or
 * length, and WriteNumber puts down a code with its number. The content of texts and bytes follows
 * at once, while after an array or map header the caller must write exactly the announced number
 * of values.
 */
#include "engine/net/message_pack_writer.h"

#include <bit>

namespace Lib::Engine
{

template <std::unsigned_integral T>
void MessagePackWriter::WriteNumber(std::uint8_t code, T value)
{
    std::uint8_t bytes[1 + sizeof value] = {code};
    // Fills the array from its end, which puts the highest byte right behind the code: 300 with
    // code 0xCD becomes CD 01 2C.
    for (std::size_t i = sizeof value; i > 0; --i, value = static_cast<T>(static_cast<std::uint64_t>(value) >> 8))
        bytes[i] = static_cast<std::uint8_t>(value);
    _bytes.insert(_bytes.end(), std::begin(bytes), std::end(bytes));
}

void MessagePackWriter::WriteUnsigned(std::uint64_t value)
{
    if (value < 0x80)
        _bytes.push_back(static_cast<std::uint8_t>(value));
    else if (value <= 0xFF)
        WriteNumber(0xCC, static_cast<std::uint8_t>(value));
    else if (value <= 0xFFFF)
        WriteNumber(0xCD, static_cast<std::uint16_t>(value));
    else if (value <= 0xFFFFFFFF)
        WriteNumber(0xCE, static_cast<std::uint32_t>(value));
    else
        WriteNumber(0xCF, value);
}

// Values from 0 up take the unsigned forms, so 200 is CC C8 whatever the type it came from. From
// -32 to -1 the low byte is the whole encoding: -1 is FF, -32 is E0. One below, -33 needs two
// bytes, D0 DF.
void MessagePackWriter::WriteSigned(std::int64_t value)
{
    if (value >= 0)
        WriteUnsigned(static_cast<std::uint64_t>(value));
    else if (value >= -32)
        _bytes.push_back(static_cast<std::uint8_t>(value));
    else if (value >= INT8_MIN)
        WriteNumber(0xD0, static_cast<std::uint8_t>(value));
    else if (value >= INT16_MIN)
        WriteNumber(0xD1, static_cast<std::uint16_t>(value));
    else if (value >= INT32_MIN)
        WriteNumber(0xD2, static_cast<std::uint32_t>(value));
    else
        WriteNumber(0xD3, static_cast<std::uint64_t>(value));
}

void MessagePackWriter::WriteFixedInteger(std::int32_t value) { WriteNumber(0xD2, static_cast<std::uint32_t>(value)); }

void MessagePackWriter::WriteFloat(float value) { WriteNumber(0xCA, std::bit_cast<std::uint32_t>(value)); }
void MessagePackWriter::WriteDouble(double value) { WriteNumber(0xCB, std::bit_cast<std::uint64_t>(value)); }

// the forms with 16 and 32 bits have neighbouring codes
void MessagePackWriter::WriteCount(std::size_t count, std::uint8_t code16)
{
    // There is no longer form, so the count must fit into 32 bits; the cast would drop the rest.
    if (count <= 0xFFFF)
        WriteNumber(code16, static_cast<std::uint16_t>(count));
    else
        WriteNumber(static_cast<std::uint8_t>(code16 + 1), static_cast<std::uint32_t>(count));
}

void MessagePackWriter::WriteText(std::string_view text)
{
    // The short form keeps the length in the low five bits of the code, so 31 is its limit.
    if (text.size() < 32)
        _bytes.push_back(static_cast<std::uint8_t>(0xA0 | text.size()));
    else if (text.size() <= 0xFF)
        WriteNumber(0xD9, static_cast<std::uint8_t>(text.size()));
    else
        WriteCount(text.size(), 0xDA);
    _bytes.insert(_bytes.end(), text.begin(), text.end());
}

void MessagePackWriter::WriteBytes(std::span<const std::uint8_t> bytes)
{
    // Bytes have no form with the length inside the code: even an empty span takes two, C4 00.
    if (bytes.size() <= 0xFF)
        WriteNumber(0xC4, static_cast<std::uint8_t>(bytes.size()));
    else
        WriteCount(bytes.size(), 0xC5);
    _bytes.insert(_bytes.end(), bytes.begin(), bytes.end());
}

void MessagePackWriter::WriteArrayHeader(std::size_t count)
{
    // The low four bits hold the count, so three elements give 0x93. There is no 8-bit form: 16
    // elements already take DC 00 10.
    if (count < 16)
        _bytes.push_back(static_cast<std::uint8_t>(0x90 | count));
    else
        WriteCount(count, 0xDC);
}

void MessagePackWriter::WriteMapHeader(std::size_t count)
{
    // Counts entries, not values: after 0x82 four values follow.
    if (count < 16)
        _bytes.push_back(static_cast<std::uint8_t>(0x80 | count));
    else
        WriteCount(count, 0xDE);
}

}
