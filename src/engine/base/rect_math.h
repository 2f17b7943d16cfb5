#pragma once

#include "engine/base/rect.h"
#include "engine/base/vectors.h"

#include <glm/common.hpp>

// A rectangle with a NaN in it contains nothing and overlaps nothing.

namespace Lib::Engine
{

inline Vector2 MinOf(const Rect& rect) { return {rect.X, rect.Y}; }
inline Vector2 MaxOf(const Rect& rect) { return {rect.X + rect.Width, rect.Y + rect.Height}; }
inline Vector2 SizeOf(const Rect& rect) { return {rect.Width, rect.Height}; }
inline Vector2 CenterOf(const Rect& rect) { return MinOf(rect) + SizeOf(rect) * 0.5f; }

inline Rect RectBetween(const Vector2& min, const Vector2& max) { return {min.x, min.y, max.x - min.x, max.y - min.y}; }

inline Rect Widened(const Rect& rect, float margin) { return RectBetween(MinOf(rect) - margin, MaxOf(rect) + margin); }

// The left and bottom edges belong to it, the others to its neighbours.
inline bool IsInside(const Vector2& point, const Rect& rect)
{
    return point.x >= rect.X && point.y >= rect.Y && point.x < MaxOf(rect).x && point.y < MaxOf(rect).y;
}

// more than touching
inline bool AreOverlapping(const Rect& a, const Rect& b)
{
    return a.X < MaxOf(b).x && b.X < MaxOf(a).x && a.Y < MaxOf(b).y && b.Y < MaxOf(a).y;
}

// all 0 when they don't overlap
inline Rect OverlapOf(const Rect& a, const Rect& b)
{
    return AreOverlapping(a, b) ? RectBetween(glm::max(MinOf(a), MinOf(b)), glm::min(MaxOf(a), MaxOf(b))) : Rect{};
}

inline Rect RectAround(const Rect& a, const Rect& b)
{
    return RectBetween(glm::min(MinOf(a), MinOf(b)), glm::max(MaxOf(a), MaxOf(b)));
}

// Around the corners that the matrix has moved; depth is left out.
inline Rect RectAround(const Rect& rect, const Matrix4& matrix)
{
    const Vector2 right(matrix[0]), up(matrix[1]);
    const auto corner = Vector2(matrix[3]) + right * rect.X + up * rect.Y;
    const auto width = right * rect.Width, height = up * rect.Height;
    return RectBetween(corner + glm::min(width, 0.f) + glm::min(height, 0.f),
                       corner + glm::max(width, 0.f) + glm::max(height, 0.f));
}

// The area between two directions; positive when the second lies counterclockwise of the first.
inline float SignedArea(const Vector2& a, const Vector2& b) { return a.x * b.y - a.y * b.x; }

}
