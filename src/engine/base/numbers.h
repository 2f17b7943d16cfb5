#pragma once

#include "engine/base/error.h"

#include <cmath>
#include <concepts>
#include <limits>
#include <utility>

// Floats become integers only through these functions: a plain cast is undefined out of range.

namespace Lib::Engine
{

// The first whole number above the range. It is a power of two, so a double holds it exactly, which is not true of
// every maximum.
template <std::integral I>
inline constexpr double AboveRange = 2.0 * static_cast<double>(std::numeric_limits<I>::max() / 2 + 1);

// Toward zero; beyond the range the nearest limit; NaN gives 0.
template <std::integral I>
constexpr I TruncTo(double value)
{
    using Limits = std::numeric_limits<I>;

    if (value != value)
        return 0;
    if (value >= AboveRange<I>)
        return Limits::max();
    if (value <= static_cast<double>(Limits::min()))
        return Limits::min();
    return static_cast<I>(value);
}

// To the nearest whole number, halves to the even one; limits and NaN as above.
template <std::integral I>
I RoundTo(double value)
{
    return TruncTo<I>(std::nearbyint(value));
}

// The same, but NaN and whatever does not fit is an OverflowError.
template <std::integral I>
I RoundToChecked(std::floating_point auto value)
{
    double rounded = std::nearbyint(static_cast<double>(value));
    bool fits = rounded >= static_cast<double>(std::numeric_limits<I>::min()) && rounded < AboveRange<I>;
    if (!fits)
        throw OverflowError("The value does not fit into the integer type.");
    return static_cast<I>(rounded);
}

template <std::integral I>
constexpr I RoundToChecked(std::integral auto value)
{
    if (!std::in_range<I>(value))
        throw OverflowError("The value does not fit into the integer type.");
    return static_cast<I>(value);
}

}
