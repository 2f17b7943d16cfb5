#include "engine/base/text.h"

#include "engine/base/error.h"

#include <algorithm>
#include <charconv>
#include <cmath>
#include <cstdint>

namespace Lib::Engine
{

namespace
{

struct Sequence
{
    char32_t Character;
    int Length;
    bool IsValid;
};

constexpr Sequence Invalid{ReplacementCharacter, 1, false};

Sequence FirstCharacter(std::string_view text)
{
    auto byte = [&](size_t i) { return static_cast<uint8_t>(text[i]); };
    auto isContinuation = [&](size_t i) { return i < text.size() && (byte(i) & 0xC0) == 0x80; };

    if (byte(0) < 0x80)
        return {byte(0), 1, true};

    int length = byte(0) >= 0xF0 ? 4 : byte(0) >= 0xE0 ? 3 : 2;
    if (byte(0) < 0xC2 || byte(0) > 0xF4)
        return Invalid;

    char32_t character = byte(0) & (0x7F >> length);
    for (int i = 1; i < length; i++)
    {
        // what was cut off counts as one character
        if (!isContinuation(static_cast<size_t>(i)))
            return {ReplacementCharacter, i, false};
        character = character << 6 | (byte(static_cast<size_t>(i)) & 0x3F);
    }

    // longer than needed, half of a surrogate pair, or beyond the last character
    bool isTooLong = character < (length == 4 ? 0x10000u : length == 3 ? 0x800u : 0x80u);
    if (isTooLong || (character >= 0xD800 && character < 0xE000) || character > 0x10FFFF)
        return Invalid;
    return {character, length, true};
}

bool IsWhiteSpace(char c) { return c == ' ' || (c >= '\t' && c <= '\r'); }

template <class Map>
std::string MapCharacters(std::string_view text, Map map)
{
    std::string result;
    result.reserve(text.size());
    for (size_t position = 0; position < text.size();)
        AppendCharacter(result, map(ReadCharacter(text, position)));
    return result;
}

template <class Number>
std::string FloatText(Number value)
{
    if (std::isnan(value))
        return "NaN";
    if (std::isinf(value))
        return value < 0 ? "-Infinity" : "Infinity";

    // plain digits for the sizes that people write so
    Number size = std::abs(value);
    bool isPlain = size == 0 || (size >= Number(1e-5) && size < Number(1e15));
    char text[64];
    auto end = std::to_chars(text, text + sizeof(text), value,
                             isPlain ? std::chars_format::fixed : std::chars_format::scientific)
                   .ptr;
    return std::string(text, end);
}

enum class ParseResult
{
    Ok,
    NoNumber,
    TooLarge,
};

template <class Number>
ParseResult ParseNumber(std::string_view text, Number& value)
{
    text = Trim(text);
    if (text.starts_with('+') && text.size() > 1 && text[1] != '-')
        text.remove_prefix(1);

    auto [end, error] = std::from_chars(text.data(), text.data() + text.size(), value);
    if (error == std::errc::invalid_argument || end != text.data() + text.size())
        return ParseResult::NoNumber;
    if (error == std::errc())
        return ParseResult::Ok;

    // out of range may also mean too close to zero: then it is zero
    if constexpr (std::floating_point<Number>)
    {
        long double wide = 1;
        std::from_chars(text.data(), text.data() + text.size(), wide);
        value = 0;
        if (std::abs(wide) < 1)
            return ParseResult::Ok;
    }
    return ParseResult::TooLarge;
}

template <class Number>
Number ParseOrThrow(std::string_view text)
{
    Number value{};
    switch (ParseNumber(text, value))
    {
    case ParseResult::Ok:
        return value;
    case ParseResult::NoNumber:
        throw FormatError("Not a number: " + std::string(text));
    case ParseResult::TooLarge:
        break;
    }
    throw OverflowError("The number is too large: " + std::string(text));
}

template <class Number>
std::optional<Number> TryParse(std::string_view text)
{
    Number value{};
    if (ParseNumber(text, value) != ParseResult::Ok)
        return std::nullopt;
    return value;
}

}

bool IsValidUtf8(std::string_view text)
{
    while (!text.empty())
    {
        Sequence first = FirstCharacter(text);
        if (!first.IsValid)
            return false;
        text.remove_prefix(static_cast<size_t>(first.Length));
    }
    return true;
}

char32_t ReadCharacter(std::string_view text, size_t& position)
{
    Sequence next = FirstCharacter(text.substr(position));
    position += static_cast<size_t>(next.Length);
    return next.Character;
}

void AppendCharacter(std::string& text, char32_t character)
{
    if (character > 0x10FFFF || (character >= 0xD800 && character < 0xE000))
        character = ReplacementCharacter;

    auto append = [&](char32_t byte) { text += static_cast<char>(byte); };
    if (character < 0x80)
        return append(character);

    if (character < 0x800)
        append(0xC0 | character >> 6);
    else
    {
        if (character < 0x10000)
            append(0xE0 | character >> 12);
        else
        {
            append(0xF0 | character >> 18);
            append(0x80 | (character >> 12 & 0x3F));
        }
        append(0x80 | (character >> 6 & 0x3F));
    }
    append(0x80 | (character & 0x3F));
}

std::u32string ToCharacters(std::string_view text)
{
    std::u32string characters;
    characters.reserve(text.size());
    for (size_t position = 0; position < text.size();)
        characters += ReadCharacter(text, position);
    return characters;
}

std::string ToUtf8(std::u32string_view characters)
{
    std::string text;
    text.reserve(characters.size());
    for (char32_t character : characters)
        AppendCharacter(text, character);
    return text;
}

std::string ToValidUtf8(std::string_view text)
{
    return MapCharacters(text, [](char32_t character) { return character; });
}

std::string_view WithoutByteOrderMark(std::string_view text)
{
    return text.starts_with("\xEF\xBB\xBF") ? text.substr(3) : text;
}

std::string ToLower(std::string_view text)
{
    return MapCharacters(text, [](char32_t character) { return ToLower(character); });
}

std::string ToUpper(std::string_view text)
{
    return MapCharacters(text, [](char32_t character) { return ToUpper(character); });
}

std::string ToTitleCase(std::string_view text)
{
    bool isInWord = false;
    return MapCharacters(text, [&](char32_t character) {
        char32_t mapped = isInWord ? ToLower(character) : ToUpper(character);
        bool isLetter = ToLower(character) != ToUpper(character);
        isInWord = isLetter || (isInWord && character == '\'');
        return mapped;
    });
}

bool EqualsIgnoringCase(std::string_view a, std::string_view b) { return ToLower(a) == ToLower(b); }

std::string_view Trim(std::string_view text)
{
    while (!text.empty() && IsWhiteSpace(text.front()))
        text.remove_prefix(1);
    while (!text.empty() && IsWhiteSpace(text.back()))
        text.remove_suffix(1);
    return text;
}

std::vector<std::string_view> Split(std::string_view text, char separator)
{
    std::vector<std::string_view> pieces;
    while (true)
    {
        size_t end = text.find(separator);
        pieces.push_back(text.substr(0, end));
        if (end == std::string_view::npos)
            return pieces;
        text.remove_prefix(end + 1);
    }
}

std::string ToText(float value) { return FloatText(value); }

std::string ToText(double value) { return FloatText(value); }

template <std::integral I>
I ParseInt(std::string_view text)
{
    return ParseOrThrow<I>(text);
}

template <std::floating_point F>
F ParseFloat(std::string_view text)
{
    return ParseOrThrow<F>(text);
}

template <std::integral I>
std::optional<I> TryParseInt(std::string_view text)
{
    return TryParse<I>(text);
}

template <std::floating_point F>
std::optional<F> TryParseFloat(std::string_view text)
{
    return TryParse<F>(text);
}

#define INTEGER(type)                                                                                                  \
    template type ParseInt<type>(std::string_view);                                                                    \
    template std::optional<type> TryParseInt<type>(std::string_view);
#define FLOAT(type)                                                                                                    \
    template type ParseFloat<type>(std::string_view);                                                                  \
    template std::optional<type> TryParseFloat<type>(std::string_view);

INTEGER(int8_t)
INTEGER(uint8_t)
INTEGER(int16_t)
INTEGER(uint16_t)
INTEGER(int32_t)
INTEGER(uint32_t)
INTEGER(int64_t)
INTEGER(uint64_t)
FLOAT(float)
FLOAT(double)

}
