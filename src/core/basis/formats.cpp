/*
 * Turns sizes and numbers into display text and folds time spans into a single day.
 */
#include "core/basis/formats.h"

#include "engine/base/error.h"
#include "engine/base/format.h"

namespace Lib::Basis
{

using namespace Engine;

std::string DownloadSize(std::int64_t sizeInBytes)
{
    auto size = static_cast<float>(sizeInBytes);
    // For whole bytes this means 1048576 and up. One byte less is still shown in KB, rounded to
    // "1024.0KB".
    if (size > 1048575)
        return Format("{0:F1}{1}", size / 1048576, "MB");
    if (size > 1023)
        return Format("{0:F1}{1}", size / 1024, "KB");
    return Format("{0:F1}{1}", size, "B");
}

std::string ToRoman(std::int32_t number)
{
    if (number < 0 || number > 3999)
        throw OutOfRangeError(Format("Value {0} should be in 1 to 3999", number), "number");

    // Values descend and include the subtractive pairs, so taking the largest that fits is enough:
    // 1994 gives M, CM, XC, IV.
    constexpr struct
    {
        const char* Letters;
        std::int32_t Value;
    } numerals[] = {
        {"M", 1000}, {"CM", 900}, {"D", 500}, {"CD", 400}, {"C", 100}, {"XC", 90}, {"L", 50},
        {"XL", 40},  {"X", 10},   {"IX", 9},  {"V", 5},    {"IV", 4},  {"I", 1},
    };
    std::string text;
    for (auto& numeral : numerals)
        for (; number >= numeral.Value; number -= numeral.Value)
            text += numeral.Letters;
    return text;
}

TimeSpan CycleTo24Hour(TimeSpan span)
{
    // The remainder keeps the sign of the span: minus 25 hours leaves minus 1, which becomes 23.
    auto ticks = span.Ticks % FULL_DAY.Ticks;
    return TimeSpan(ticks < 0 ? ticks + FULL_DAY.Ticks : ticks);
}

}
