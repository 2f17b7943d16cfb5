#pragma once

#include "engine/base/color.h"
#include "engine/base/vectors.h"

#include <span>

namespace Lib::Engine
{

class Collider2D;

// Outlines on the ground for whoever looks for a fault. They last so many seconds, and are drawn only in a developer's
// run.
struct DebugLineDrawer
{
    // A void shape is logged.
    static void DrawCollider2D(const Collider2D& collider, Color color, float duration);

    static void DrawPolygon2D(std::span<const Vector2> points, Color color, float duration, Vector2 position);
    // as a thin band, of which the radius is the outer edge
    static void DrawCircle(Vector2 position, float radius, Color color, float duration);

    // scaled, then turned clockwise by so many degrees
    static Vector2 RotateAndScale(Vector2 point, float angle, Vector2 scale);
};

}
