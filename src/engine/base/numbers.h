#pragma once

#include "engine/base/error.h"

#include <cmath>
#include <concepts>
#include <limits>
#include <utility>

// Floats become integers only through these functions: a plain cast is undefined out of range.

namespace Lib::Engine
{

// Toward zero; beyond the range the nearest limit; NaN gives 0.
template <std::integral I>
constexpr I TruncTo(double value)
{
    using Limits = std::numeric_limits<I>;

    // the first whole number above the range is a power of two, so it is exact where the maximum itself may not be
    constexpr double above = 2.0 * static_cast<double>(Limits::max() / 2 + 1);

    if (value != value)
        return 0;
    if (value >= above)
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
    I result = TruncTo<I>(rounded);

    // a saturated result differs from what was asked for, except where 2^63 rounds the maximum up to itself
    constexpr double above = 2.0 * static_cast<double>(std::numeric_limits<I>::max() / 2 + 1);
    if (!(static_cast<double>(result) == rounded && rounded < above))
        throw OverflowError("The value does not fit into the integer type.");
    return result;
}

template <std::integral I>
constexpr I RoundToChecked(std::integral auto value)
{
    if (!std::in_range<I>(value))
        throw OverflowError("The value does not fit into the integer type.");
    return static_cast<I>(value);
}

}
