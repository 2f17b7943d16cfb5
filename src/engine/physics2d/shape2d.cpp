/*
 * Builds circles, boxes and polygons as values that don't change afterwards. Most of the work is
 * in Polygon: it welds points that nearly coincide, so that BorderOf can compare them exactly and
 * drop cuts, and keeps the border only if HasWidth finds that it isn't a mere line. Copies of a
 * polygon share one constant list of edges.
 */
#include "engine/physics2d/shape2d.h"

#include "engine/base/error.h"

#include <glm/geometric.hpp>

#include <algorithm>
#include <cmath>

namespace Lib::Engine
{

namespace
{

// Points nearer to each other than this part of the polygon's size are one point: sine and cosine of -90 and 270
// degrees differ in the last bits.
constexpr float WeldTolerance = 1e-5f;

bool AreFinite(Vector2 value) { return std::isfinite(value.x) && std::isfinite(value.y); }

// The farthest that a point lies from the first one along x or y, so the place of the polygon
// doesn't matter. Without points the loop never reads points[0], and the size is 0.
float SizeOf(std::span<const Vector2> points)
{
    float size = 0;
    for (Vector2 point : points)
        size = std::max({size, std::abs(point.x - points[0].x), std::abs(point.y - points[0].y)});
    return size;
}

std::vector<Vector2> Weld(std::span<const Vector2> points, float tolerance)
{
    std::vector<Vector2> welded;
    welded.reserve(points.size());
    for (Vector2 point : points)
    {
        // A point takes the exact value of the first earlier one within the tolerance, which is
        // 0.001 for a size of 100. The number and order of points stay the same.
        auto same =
            std::ranges::find_if(welded, [&](Vector2 other) { return glm::distance(point, other) <= tolerance; });
        welded.push_back(same == welded.end() ? point : *same);
    }
    return welded;
}

// An edge that runs back along another one is a cut through the inside, and no border together with it.
std::vector<Shape2D::Edge> BorderOf(std::span<const Vector2> points)
{
    std::vector<Shape2D::Edge> border;
    border.reserve(points.size());
    for (std::size_t i = 0; i < points.size(); i++)
    {
        // The remainder closes the outline, from the last point to the first.
        Shape2D::Edge edge{points[i], points[(i + 1) % points.size()]};
        // Welded neighbours leave edges without length, which have no direction to normalize.
        if (edge.From == edge.To)
            continue;

        // A ring of 37 outer and 37 inner points has 74 edges; the two along the cut cancel each
        // other and 72 remain.
        auto back = std::ranges::find_if(
            border, [&](const Shape2D::Edge& other) { return other.From == edge.To && other.To == edge.From; });
        if (back == border.end())
            border.push_back(edge);
        else
            border.erase(back);
    }
    return border;
}

bool HasWidth(const std::vector<Shape2D::Edge>& border, float tolerance)
{
    if (border.empty())
        return false;

    // With a unit vector, the cross product below is the distance from the line through the first
    // edge.
    Vector2 along = glm::normalize(border[0].To - border[0].From);
    return std::ranges::any_of(border, [&](const Shape2D::Edge& edge) {
        Vector2 way = edge.To - border[0].From;
        return std::abs(along.x * way.y - along.y * way.x) > tolerance;
    });
}

}

Shape2D Shape2D::Circle(float radius, Vector2 offset)
{
    Shape2D shape;
    shape._type = Kind::Circle;
    shape._radius = radius;
    shape._offset = offset;
    return shape;
}

Shape2D Shape2D::Box(Vector2 size, Vector2 offset)
{
    Shape2D shape;
    shape._type = Kind::Box;
    shape._size = size;
    shape._offset = offset;
    return shape;
}

Shape2D Shape2D::Polygon(std::span<const Vector2> points)
{
    if (points.size() > MaxPoints)
        throw ArgumentError("A polygon collider has at most 74 points.", "points");

    Shape2D shape;
    shape._type = Kind::Polygon;
    if (!std::ranges::all_of(points, AreFinite))
    {
        // Makes IsFinite return false, although the points themselves are not kept.
        shape._radius = NAN;
        return shape;
    }

    float tolerance = points.empty() ? 0 : SizeOf(points) * WeldTolerance;
    auto border = BorderOf(Weld(points, tolerance));
    // Otherwise the polygon keeps its type but has no edges.
    if (HasWidth(border, tolerance))
        shape._edges = std::make_shared<const std::vector<Edge>>(std::move(border));
    return shape;
}

std::span<const Shape2D::Edge> Shape2D::Edges() const { return _edges ? std::span(*_edges) : std::span<const Edge>(); }

// Edges need no check, since Polygon keeps none that came from points that aren't finite.
bool Shape2D::IsFinite() const { return std::isfinite(_radius) && AreFinite(_size) && AreFinite(_offset); }

bool IsFinite(const Pose2D& pose)
{
    return AreFinite(pose.Position) && std::isfinite(pose.Rotation) && AreFinite(pose.Scale);
}

}
