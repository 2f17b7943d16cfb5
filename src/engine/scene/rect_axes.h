/*
 * Names the two axes of a rectangle and, as bits, the sets of them, so that changes of width and
 * height can be told apart. The value of a RectAxis is both the index into a Vector2 and the place
 * of its bit in RectAxes, so the order of its values must stay.
 */
#pragma once

#include "engine/base/vectors.h"
#include "engine/describe/forward.h"

#include <cstdint>
#include <utility>

namespace Lib::Engine
{

enum class RectAxis : std::uint8_t
{
    Horizontal,
    Vertical
};

enum class RectAxes : std::uint8_t
{
    None = 0,
    Horizontal = 1,
    Vertical = 2,
    Both = 3
};

void Describe(EnumBuilder<RectAxis>& values);
void Describe(EnumBuilder<RectAxes>& values);

// widths before heights
inline constexpr RectAxis EachAxis[] = {RectAxis::Horizontal, RectAxis::Vertical};

// The comparison serves as index: Horizontal gives 1 and so Vertical, Vertical gives 0.
constexpr RectAxis Other(RectAxis axis) { return EachAxis[axis == RectAxis::Horizontal]; }
constexpr RectAxes Only(RectAxis axis) { return RectAxes(1 << std::to_underlying(axis)); }
constexpr RectAxes operator|(RectAxes a, RectAxes b) { return RectAxes(std::to_underlying(a) | std::to_underlying(b)); }
constexpr RectAxes operator&(RectAxes a, RectAxes b) { return RectAxes(std::to_underlying(a) & std::to_underlying(b)); }
constexpr bool Has(RectAxes axes, RectAxis axis) { return (axes & Only(axis)) != RectAxes::None; }

inline float& Along(Vector2& vector, RectAxis axis) { return vector[std::to_underlying(axis)]; }
inline float Along(const Vector2& vector, RectAxis axis) { return vector[std::to_underlying(axis)]; }

}
