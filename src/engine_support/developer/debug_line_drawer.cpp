/*
 * Draws outlines of colliders, polygons and circles as lasting lines of FastDebugLineDrawer.
 * Shapes are broken down step by step: a circle becomes polygons, a polygon becomes single lines.
 * Outside the engine editor nothing is drawn.
 */
#include "engine_support/developer/debug_line_drawer.h"

#include "core/basis/process_services.h"
#include "engine/base/engine_log.h"
#include "engine/physics2d/collider2d.h"
#include "engine/physics2d/shape2d.h"
#include "engine_support/developer/fast_debug_line_drawer.h"

#include <algorithm>
#include <array>
#include <cmath>

namespace Lib::Engine
{

static constexpr float RadiansPerDegree = 0.017453292f;

static bool IsDrawing() { return Basis::ProcessServices::Instance().IsInEngineEditor(); }

// The 2D y becomes the z of the scene, so outlines lie flat at height 0.
static void DrawLine(Vector2 from, Vector2 to, Color color, float duration)
{
    FastDebugLineDrawer::Instance().DrawLasting({{from.x, 0, from.y}, {to.x, 0, to.y}, color}, duration);
}

void DebugLineDrawer::DrawCollider2D(const Collider2D& collider, Color color, float duration)
{
    if (!IsDrawing())
        return;

    auto& shape = collider.Shape();
    auto& pose = collider.Pose();
    auto placed = [&](Vector2 point) {
        // The offset belongs to the shape and is therefore scaled and turned with it. The pose
        // holds radians, while RotateAndScale takes degrees.
        return pose.Position + RotateAndScale(shape.Offset() + point, pose.Rotation / RadiansPerDegree, pose.Scale);
    };

    switch (shape.Type())
    {
    case Shape2D::Kind::Box:
    {
        auto half = shape.Size() / 2.0f;
        const Vector2 corners[] = {placed(-half), placed({half.x, -half.y}), placed(half), placed({-half.x, half.y})};
        // The corners are already in world space, so no position is added.
        return DrawPolygon2D(corners, color, duration, {0, 0});
    }
    case Shape2D::Kind::Circle:
        // A circle stays a circle under uneven scale and takes the larger factor: radius 1 at
        // scale (2, -3) is drawn with 3.
        return DrawCircle(placed({0, 0}), shape.Radius() * std::max(std::abs(pose.Scale.x), std::abs(pose.Scale.y)),
                          color, duration);
    case Shape2D::Kind::Polygon:
        for (auto [from, to] : shape.Edges())
            DrawLine(placed(from), placed(to), color, duration);
        return;
    case Shape2D::Kind::Void:
        EngineLog::Error("Unsupported collider type: {0}", "Void");
    }
}

void DebugLineDrawer::DrawPolygon2D(std::span<const Vector2> points, Color color, float duration, Vector2 position)
{
    if (!IsDrawing())
        return;
    // The remainder closes the outline: of four points, the last line runs from 3 back to 0.
    for (std::size_t i = 0; i < points.size(); ++i)
        DrawLine(position + points[i], position + points[(i + 1) % points.size()], color, duration);
}

void DebugLineDrawer::DrawCircle(Vector2 position, float radius, Color color, float duration)
{
    constexpr int Rings = 11;
    constexpr float RingStep = 0.005f;

    std::array<Vector2, 36> points;
    for (int ring = 0; ring < Rings; ++ring)
    {
        // The points are 10 degrees apart. The eleven rings step inwards by 0.005, so the band is
        // 0.05 wide and costs 396 lines.
        for (std::size_t i = 0; i < points.size(); ++i)
            points[i] = RotateAndScale({0, radius - RingStep * float(ring)}, 360.0f * float(i) / points.size(), {1, 1});
        DrawPolygon2D(points, color, duration, position);
    }
}

Vector2 DebugLineDrawer::RotateAndScale(Vector2 point, float angle, Vector2 scale)
{
    float sine = std::sin(angle * RadiansPerDegree), cosine = std::cos(angle * RadiansPerDegree);
    point *= scale;
    // Point (0, 1) turned by 90 degrees becomes (1, 0), which is clockwise with y up.
    return {point.x * cosine + point.y * sine, point.y * cosine - point.x * sine};
}

}
