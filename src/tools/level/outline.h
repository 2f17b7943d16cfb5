#pragma once

#include "engine/base/vectors.h"

#include <glm/geometric.hpp>

#include <span>

namespace App::Level
{

// On the ground: x is east, y north.
using Lib::Engine::Vector2;

// A yaw is in degrees, clockwise from north.
Vector2 Turned(Vector2 offset, float yaw);
float YawOf(Vector2 direction);

float DistanceToLine(Vector2 point, Vector2 from, Vector2 to);

// A circle or a turned box.
class Outline
{
public:
    static Outline Circle(Vector2 centre, float radius);
    static Outline Box(Vector2 centre, Vector2 size, float yaw = 0);

    // A box whose length lies along the line.
    static Outline Line(Vector2 from, Vector2 to, float width);

    bool IsCircle() const { return _size == Vector2(0, 0); }
    Vector2 Centre() const { return _centre; }
    Vector2 Size() const { return _size; }
    float Yaw() const { return _yaw; }

    // of a box that of the circle round it
    float Radius() const { return _radius; }

    // negative inside
    float Distance(Vector2 point) const;

    // The width of the way between the two; at most 0 where they overlap.
    float Gap(const Outline& other) const;

private:
    float DistanceOfCorners(const Outline& from) const;

    Vector2 _centre{0, 0};
    Vector2 _size{0, 0};
    float _radius = 0;
    float _yaw = 0;
    Vector2 _across{1, 0}; // its own x
};

// To the nearest of the others, or `limit` if that is less.
float SmallestGap(const Outline& outline, std::span<const Outline> others, float limit);

inline bool KeepsOff(const Outline& outline, std::span<const Outline> others, float gap)
{
    return SmallestGap(outline, others, gap) >= gap;
}

}
