/*
 * Measures how far apart points, circles and turned boxes on the ground are. A box also keeps the
 * radius of the circle round it, so SmallestGap can pass over far pairs cheaply and calls Gap for
 * the near ones. Gap brings each pair down to Distance from a point, which works in the box's own
 * axes.
 */
#include "tools/level/outline.h"

#include <glm/common.hpp>
#include <glm/trigonometric.hpp>

#include <algorithm>
#include <cmath>

namespace App::Level
{

Vector2 Turned(Vector2 offset, float yaw)
{
    // in double, so that quarter turns leave no trace in a float
    const double sine = std::sin(glm::radians(double(yaw))), cosine = std::cos(glm::radians(double(yaw)));
    return {offset.x * cosine + offset.y * sine, offset.y * cosine - offset.x * sine};
}

float YawOf(Vector2 direction) { return glm::degrees(std::atan2(direction.x, direction.y)); }

float DistanceToLine(Vector2 point, Vector2 from, Vector2 to)
{
    const Vector2 line = to - from;
    // A line without length would divide by zero; it counts as its starting point.
    const float share = line == Vector2(0, 0) ? 0 : glm::dot(point - from, line) / glm::dot(line, line);
    return glm::distance(point, from + line * std::clamp(share, 0.f, 1.f));
}

Outline Outline::Circle(Vector2 centre, float radius)
{
    Outline circle;
    circle._centre = centre;
    circle._radius = radius;
    return circle;
}

Outline Outline::Box(Vector2 centre, Vector2 size, float yaw)
{
    Outline box = Circle(centre, glm::length(size) / 2);
    box._size = size;
    box._yaw = yaw;
    box._across = Turned({1, 0}, yaw);
    return box;
}

Outline Outline::Line(Vector2 from, Vector2 to, float width)
{
    return Box((from + to) / 2.f, {width, glm::distance(from, to)}, YawOf(to - from));
}

float Outline::Distance(Vector2 point) const
{
    const Vector2 offset = point - _centre;
    if (IsCircle())
        return glm::length(offset) - _radius;

    const Vector2 own{glm::dot(offset, _across), offset.y * _across.x - offset.x * _across.y};
    // For a box of 4 by 2, a point at own {3, 0} gives {1, -1} and so distance 1; the centre gives
    // {-2, -1} and so -1, the way to the nearest side.
    const Vector2 beyond = glm::abs(own) - _size / 2.f;
    return glm::length(glm::max(beyond, 0.f)) + std::min(std::max(beyond.x, beyond.y), 0.f);
}

float Outline::Gap(const Outline& other) const
{
    if (IsCircle())
        return other.Distance(_centre) - _radius;
    if (other.IsCircle())
        return other.Gap(*this);
    // Two boxes that are apart come nearest at a corner of one of them, hence both directions.
    return std::min(DistanceOfCorners(other), other.DistanceOfCorners(*this));
}

// The centre counts too: boxes may cross without a corner in each other.
float Outline::DistanceOfCorners(const Outline& from) const
{
    const Vector2 along{-_across.y, _across.x};
    float least = from.Distance(_centre);
    for (float x : {-0.5f, 0.5f})
        for (float y : {-0.5f, 0.5f})
            least = std::min(least, from.Distance(_centre + _across * (x * _size.x) + along * (y * _size.y)));
    return least;
}

float SmallestGap(const Outline& outline, std::span<const Outline> others, float limit)
{
    for (auto& other : others)
    {
        const Vector2 offset = other.Centre() - outline.Centre();
        // Circles at least this far apart cannot bring the gap below the limit. A negative limit
        // counts as 0 here, since boxes whose circles are apart do not overlap.
        const float reach = outline.Radius() + other.Radius() + std::max(limit, 0.f);
        if (glm::dot(offset, offset) < reach * reach)
            limit = std::min(limit, outline.Gap(other));
    }
    return limit;
}

}
