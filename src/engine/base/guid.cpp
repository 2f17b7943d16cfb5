/*
 * Makes, parses and prints GUIDs. Digits holds the 16 bytes in text order; New, TryParse and
 * FromBytes fill it, and the output methods read it. Only the byte form differs in order, and
 * Swapped converts it both ways.
 */
#include "engine/base/guid.h"

#include "engine/base/error.h"

#include <algorithm>
#include <cerrno>
#include <sys/random.h>

namespace Lib::Engine
{

namespace
{

constexpr std::string_view HexDigits = "0123456789abcdef";

// Counted in bytes, two hex digits each: byte 4 begins after the eighth digit.
bool HasHyphenBefore(size_t index) { return index == 4 || index == 6 || index == 8 || index == 10; }

int HexValue(char c)
{
    if (c >= '0' && c <= '9')
        return c - '0';
    if (c >= 'a' && c <= 'f')
        return c - 'a' + 10;
    if (c >= 'A' && c <= 'F')
        return c - 'A' + 10;
    return -1;
}

// the byte form turns the first three groups around
std::array<uint8_t, 16> Swapped(std::array<uint8_t, 16> bytes)
{
    // Reversing twice restores the order, so the same function serves FromBytes and ToBytes.
    std::reverse(bytes.begin(), bytes.begin() + 4);
    std::reverse(bytes.begin() + 4, bytes.begin() + 6);
    std::reverse(bytes.begin() + 6, bytes.begin() + 8);
    return bytes;
}

}

Guid Guid::New()
{
    Guid guid;
    if (getentropy(guid.Digits.data(), guid.Digits.size()) != 0)
        throw IoError("The system gives no random numbers.");

    // version 4, variant 1
    guid.Digits[6] = static_cast<uint8_t>((guid.Digits[6] & 0x0F) | 0x40);
    // Four random bits stay in byte 6 and six in this one, which leaves 122 of 128 random.
    guid.Digits[8] = static_cast<uint8_t>((guid.Digits[8] & 0x3F) | 0x80);
    return guid;
}

std::optional<Guid> Guid::TryParse(std::string_view text)
{
    // The two accepted lengths keep position within the text below: 32 digits, plus four hyphens.
    bool hasHyphens = text.size() == 36;
    if (!hasHyphens && text.size() != 32)
        return std::nullopt;

    Guid guid;
    size_t position = 0;
    for (size_t i = 0; i < guid.Digits.size(); i++)
    {
        if (hasHyphens && HasHyphenBefore(i) && text[position++] != '-')
            return std::nullopt;

        int high = HexValue(text[position++]);
        int low = HexValue(text[position++]);
        if (high < 0 || low < 0)
            return std::nullopt;
        guid.Digits[i] = static_cast<uint8_t>(high * 16 + low);
    }
    return guid;
}

Guid Guid::Parse(std::string_view text)
{
    if (auto guid = TryParse(text))
        return *guid;
    throw FormatError("Not a GUID: " + std::string(text));
}

Guid Guid::FromBytes(std::span<const uint8_t, 16> bytes)
{
    Guid guid;
    std::ranges::copy(bytes, guid.Digits.begin());
    guid.Digits = Swapped(guid.Digits);
    return guid;
}

std::array<uint8_t, 16> Guid::ToBytes() const { return Swapped(Digits); }

std::string Guid::ToDigitText() const
{
    std::string text;
    // Leaves room for the four hyphens that ToString inserts.
    text.reserve(36);
    for (uint8_t byte : Digits)
    {
        text += HexDigits[byte >> 4];
        text += HexDigits[byte & 15];
    }
    return text;
}

std::string Guid::ToString() const
{
    std::string text = ToDigitText();
    // From back to front, so that an inserted hyphen doesn't shift the positions still to come.
    for (size_t position : {20u, 16u, 12u, 8u})
        text.insert(position, 1, '-');
    return text;
}

}
