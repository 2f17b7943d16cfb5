/*
 * Fills the placeholders of a text with formatted arguments. FormatList copies the plain text and
 * hands each placeholder to WritePlaceholder, which finds the argument and the spec and lets
 * std::visit choose the Write overload for the stored type. Numbers with a spec become a Decimal,
 * a string of digits with a decimal point, so that rounding, padding and grouping work on text and
 * not on binary fractions. The one shared state is the finder for enumeration names, kept in an
 * atomic.
 */
#include "engine/base/format.h"

#include "engine/base/error.h"
#include "engine/base/text.h"

#include <algorithm>
#include <array>
#include <atomic>
#include <charconv>
#include <cmath>

namespace Lib::Engine
{

namespace
{

// Digits is the least count of digits before the point, Decimals the most after it; DropZeros
// removes trailing zeros among the latter.
struct NumberSpec
{
    std::string_view Name;
    int Digits;
    int Decimals;
    bool DropZeros = false;
    bool Group = false;
};

// FindSpec accepts just these names, so a new spec needs a row here.
constexpr NumberSpec NumberSpecs[] = {
    {"0", 1, 0},         {"00", 2, 0},         {"000", 3, 0},         {"0000", 4, 0},
    {"D2", 2, 0},        {"D3", 3, 0},         {"F1", 1, 1},          {"F2", 1, 2},
    {"0.#", 1, 1, true}, {"0.##", 1, 2, true}, {"0.###", 1, 3, true}, {"n3", 1, 3, false, true},
};

// The digits of a number: 0.DIGITS times ten to the power of Point.
struct Decimal
{
    bool IsNegative = false;
    std::string Digits;
    int Point = 0;

    // Positions outside the stored digits read as '0', which pads on both sides. Write and Round
    // rely on this for leading zeros, missing decimals and a negative Point.
    char DigitAt(int position) const
    {
        return position >= 0 && position < static_cast<int>(Digits.size()) ? Digits[static_cast<size_t>(position)]
                                                                           : '0';
    }
};

Decimal ToDecimal(std::integral auto value)
{
    // Enough for the longest 64-bit values, which take 20 characters.
    char text[24];
    char* end = std::to_chars(text, text + sizeof(text), value).ptr;
    bool isNegative = text[0] == '-';
    std::string digits(text + isNegative, end);
    int point = static_cast<int>(digits.size());
    return {isNegative, std::move(digits), point};
}

// Takes the shortest text that reads back equal, in scientific form: 250 gives "2.5e+02", so
// Digits is "25" and Point is 3. The value must be finite, which the caller checks.
Decimal ToDecimal(std::floating_point auto value)
{
    char text[40];
    char* end = std::to_chars(text, text + sizeof(text), std::abs(value), std::chars_format::scientific).ptr;
    char* exponent = std::find(text, end, 'e');

    Decimal result{std::signbit(value), std::string(1, text[0])};
    // A single digit, as in "5e+00", has no point and nothing to append.
    if (exponent - text > 2)
        result.Digits.append(text + 2, exponent);

    // from_chars knows no plus sign
    std::from_chars(exponent + (exponent[1] == '+' ? 2 : 1), end, result.Point);
    // Scientific form has one digit before the point, Decimal has none.
    result.Point++;
    return result;
}

// Cuts the number to the given decimals. 2.675 with two has Digits "2675" and Point 1, so four
// digits shrink to three; the dropped '5' rounds "267" up to "268". The sign is kept apart, so
// halves go away from zero.
void Round(Decimal& number, int decimals)
{
    int kept = number.Point + decimals;
    if (kept >= static_cast<int>(number.Digits.size()))
        return;

    bool up = number.DigitAt(kept) >= '5';
    number.Digits.resize(static_cast<size_t>(std::max(kept, 0)));
    if (!up)
        return;

    // Nines that overflow become zeros, which DigitAt supplies. If none but nines were kept, the
    // number gains a place: 9.96 with one decimal goes from "99" to "1" with Point 2, which is
    // 10.0.
    while (!number.Digits.empty() && number.Digits.back() == '9')
        number.Digits.pop_back();
    if (!number.Digits.empty())
        number.Digits.back()++;
    else
    {
        number.Digits = "1";
        number.Point++;
    }
}

void Write(std::string& out, Decimal number, const NumberSpec& spec)
{
    Round(number, spec.Decimals);

    // Tested after rounding, so -0.04 with F1 becomes "0.0" without a sign.
    if (number.IsNegative && number.Digits.find_first_not_of('0') != std::string::npos)
        out += '-';

    // For 7 with "000" Point is 1 and three digits are due: positions -2 and -1 read as '0', then
    // comes the 7.
    int digits = std::max(number.Point, spec.Digits);
    for (int left = digits; left > 0; left--)
    {
        out += number.DigitAt(number.Point - left);
        // Here left still counts the digit just written: in 1234567 commas follow at 7 and 4,
        // giving 1,234,567.
        if (spec.Group && left > 1 && left % 3 == 1)
            out += ',';
    }

    int decimals = spec.Decimals;
    while (spec.DropZeros && decimals > 0 && number.DigitAt(number.Point + decimals - 1) == '0')
        decimals--;
    if (decimals > 0)
        out += '.';
    for (int i = 0; i < decimals; i++)
        out += number.DigitAt(number.Point + i);
}

std::atomic<EnumNameFinder> enumNames = nullptr;

void Write(std::string&, std::monostate, const NumberSpec*) {}

void Write(std::string& out, const std::string& value, const NumberSpec*) { out += value; }

void Write(std::string& out, bool value, const NumberSpec*) { out += value ? "True" : "False"; }

template <class Number>
    requires std::is_arithmetic_v<Number>
void Write(std::string& out, Number value, const NumberSpec* spec)
{
    if constexpr (std::floating_point<Number>)
    {
        // Infinity and NaN have no digits to lay out, so they ignore the spec.
        if (!spec || !std::isfinite(value))
            // nobody wants to read "-0"
            out += ToText(value == 0 ? Number(0) : value);
        else
            Write(out, ToDecimal(value), *spec);
    }
    else if (spec)
        Write(out, ToDecimal(value), *spec);
    else
        out += std::to_string(value);
}

void Write(std::string& out, const FormatArgument::EnumValue& value, const NumberSpec* spec)
{
    // Read once, so that the test and the call see the same pointer.
    EnumNameFinder finder = enumNames;
    std::string name = finder && !spec ? finder(value.Type, value.Number) : std::string();
    if (name.empty())
        Write(out, value.Number, spec);
    else
        out += name;
}

const NumberSpec& FindSpec(std::string_view name)
{
    auto found = std::ranges::find(NumberSpecs, name, &NumberSpec::Name);
    if (found == std::end(NumberSpecs))
        throw FormatError("Unknown format: " + std::string(name));
    return *found;
}

// One placeholder without its braces: "0" or "0:F2".
void WritePlaceholder(std::string& out, std::string_view placeholder, std::span<const FormatArgument> arguments)
{
    size_t colon = placeholder.find(':');
    auto index = TryParseInt<uint32_t>(placeholder.substr(0, colon));
    if (!index)
        throw FormatError("A placeholder must begin with the number of an argument: {" + std::string(placeholder) +
                          "}");
    if (*index >= arguments.size())
        throw FormatError("There is no argument for {" + std::string(placeholder) + "}");

    const NumberSpec* spec = nullptr;
    if (colon != std::string_view::npos)
        spec = &FindSpec(placeholder.substr(colon + 1));
    std::visit([&](const auto& value) { Write(out, value, spec); }, arguments[*index].Value());
}

}

std::string FormatList(std::string_view text, std::span<const FormatArgument> arguments)
{
    std::string out;
    out.reserve(text.size() + 16 * arguments.size());

    while (true)
    {
        size_t brace = text.find_first_of("{}");
        out += text.substr(0, brace);
        if (brace == std::string_view::npos)
            return out;

        // Must come before the search for a placeholder: "{{0}}" gives "{0}" and uses no argument.
        bool isDoubled = brace + 1 < text.size() && text[brace + 1] == text[brace];
        if (isDoubled)
        {
            out += text[brace];
            text.remove_prefix(brace + 2);
            continue;
        }

        size_t end = text.find('}', brace);
        if (text[brace] == '}' || end == std::string_view::npos)
            throw FormatError("A brace is not closed, or not doubled: " + std::string(text));
        WritePlaceholder(out, text.substr(brace + 1, end - brace - 1), arguments);
        // Only the text is scanned on, so braces inside an inserted value stay as they are.
        text.remove_prefix(end + 1);
    }
}

void SetEnumNameFinder(EnumNameFinder finder) { enumNames = finder; }

}
