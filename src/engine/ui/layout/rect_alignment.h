#pragma once

#include "engine/scene/rect_axes.h"

namespace Lib::Engine
{

// Where something smaller stands in a rectangle.
enum class RectAlignment
{
    UpperLeft,
    UpperCenter,
    UpperRight,
    MiddleLeft,
    MiddleCenter,
    MiddleRight,
    LowerLeft,
    LowerCenter,
    LowerRight
};

void Describe(EnumBuilder<RectAlignment>& values);

// The part of the spare room that lies to its left, or above it: 0, 0.5 or 1.
constexpr float ShareBefore(RectAlignment alignment, RectAxis axis)
{
    const int number = std::to_underlying(alignment);
    return 0.5f * static_cast<float>(axis == RectAxis::Horizontal ? number % 3 : number / 3);
}

}
