#pragma once

#include <concepts>
#include <cstdint>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

// Texts are UTF-8. No function here depends on a locale.

namespace Lib::Engine
{

// What stands for bytes that are no valid UTF-8.
inline constexpr char32_t ReplacementCharacter = 0xFFFD;

bool IsValidUtf8(std::string_view text);

// The character that begins at `position`, which moves behind it. `position` must lie inside the text.
char32_t ReadCharacter(std::string_view text, size_t& position);
void AppendCharacter(std::string& text, char32_t character);

std::u32string ToCharacters(std::string_view text);
std::string ToUtf8(std::u32string_view characters);

// The text with each invalid sequence replaced.
std::string ToValidUtf8(std::string_view text);

std::string_view WithoutByteOrderMark(std::string_view text);

// One character always maps to one character.
char32_t ToLower(char32_t character);
char32_t ToUpper(char32_t character);
std::string ToLower(std::string_view text);
std::string ToUpper(std::string_view text);

// Each word begins with an upper-case letter and goes on in lower case.
std::string ToTitleCase(std::string_view text);

bool EqualsIgnoringCase(std::string_view a, std::string_view b);

// Without the white space at both ends.
std::string_view Trim(std::string_view text);

// Empty pieces are kept; an empty text gives one empty piece. The pieces point into the text.
std::vector<std::string_view> Split(std::string_view text, char separator);

// The shortest text that reads back equal: "0.1", "100000", "1e+20", "NaN", "Infinity".
std::string ToText(float value);
std::string ToText(double value);

// Decimal numbers, with white space around them and a leading sign allowed. A text that is no number is a
// FormatError, one too large for the type an OverflowError.
template <std::integral I>
I ParseInt(std::string_view text);
template <std::floating_point F>
F ParseFloat(std::string_view text);

// The same, where a text that does not fit gives nothing.
template <std::integral I>
std::optional<I> TryParseInt(std::string_view text);
template <std::floating_point F>
std::optional<F> TryParseFloat(std::string_view text);

}
