/*
 * Turns the sizes of circles, rectangles and ring segments into collision shapes with a scale.
 * Sectors become polygons of outer radius 1 and carry their real radius as the scale, so one
 * polygon serves different sizes. GetCollider keeps these polygons in a map by rounded angle and
 * inner radius, while CreateSectorCollider builds a new one on each call.
 */
#include "battle/abilities/contacts/colliders_fabric.h"

#include <algorithm>
#include <cmath>
#include <numbers>
#include <vector>

namespace Mechanic::Battle::Impl::Shared
{

using Component::ShapeData::CircleShapeData;
using Component::ShapeData::RectShapeData;
using Component::ShapeData::RingSegmentShapeData;
using Lib::Engine::Shape2D;

namespace
{

constexpr float DegreesPerEdge = 10;
constexpr float AngleStep = 4;
constexpr float InnerRadiusStep = 0.05f;

// Of outer radius 1.
struct Sector
{
    // HasArea reads InnerRadius, so it must stay declared after it. A MaxRadius of 0 makes the
    // quotient infinite or NaN, which isfinite catches.
    explicit Sector(const RingSegmentShapeData& segment)
        : Angle(std::min(segment.Angle, 360.0f)),
          InnerRadius(segment.MinRadius / segment.MaxRadius),
          HasArea(segment.Angle > 0 && segment.MaxRadius > 0 && std::isfinite(InnerRadius))
    {}

    Shape2D MakeShape() const
    {
        // At least 1, as the angle is above 0 here. 90 degrees give 9 edges and 20 points: 10
        // along the outer arc, then 10 back along the inner one.
        int edges = int(std::ceil(Angle / DegreesPerEdge));
        std::vector<Vector2> points;
        points.reserve(2 * (edges + 1));
        for (int i = 0; i <= edges; i++)
            points.push_back(PointAt(float(i) / float(edges)));
        for (int i = edges; i >= 0; i--)
            points.push_back(points[i] * InnerRadius);
        return Shape2D::Polygon(points);
    }

    // from the right end of the outer arc to the left one
    Vector2 PointAt(float part) const
    {
        float angle = (90 + Angle * (part - 0.5f)) * std::numbers::pi_v<float> / 180;
        return {std::cos(angle), std::sin(angle)};
    }

    float Angle;
    float InnerRadius;
    bool HasArea;
};

}

AreaShape CollidersFabric::GetCollider(const CircleShapeData& circle) const { return {Shape2D::Circle(circle.Radius)}; }

AreaShape CollidersFabric::GetCollider(const RectShapeData& rect) const
{
    return {Shape2D::Box({rect.Width, rect.Height}, {0, rect.Height / 2})};
}

AreaShape CollidersFabric::GetCollider(const RingSegmentShapeData& segment)
{
    Sector sector(segment);
    if (!sector.HasArea)
        return {{}, segment.MaxRadius};

    // 90 degrees and an inner radius of 0.52 give {22, 10}, as does any angle from 88 to below 92.
    // The first sector of a key sets the polygon for the rest.
    std::pair key{std::floor(sector.Angle / AngleStep), std::floor(sector.InnerRadius / InnerRadiusStep)};
    auto known = _sectors.find(key);
    if (known == _sectors.end())
        known = _sectors.emplace(key, sector.MakeShape()).first;
    return {known->second, segment.MaxRadius};
}

AreaShape CollidersFabric::CreateSectorCollider(const RingSegmentShapeData& segment)
{
    Sector sector(segment);
    if (!sector.HasArea)
        return {{}, segment.MaxRadius};

    return {sector.MakeShape(), segment.MaxRadius};
}

}
