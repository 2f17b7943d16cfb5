/*
 * Turns a shape and its pose into a circle or a set of edges in the plane, then measures these.
 * Place must run first, and it leaves the type Void where nothing solid remains. Measure gives the
 * signed distance of a point, FirstTouch the first contact of a moving circle, and BoxesTouch
 * tests two boxes. They rely on what Place sets up: each corner begins one edge, and Out leads
 * away from the inside.
 */
#include "engine/physics2d/placed_shape.h"

#include <glm/geometric.hpp>

#include <algorithm>
#include <cmath>
#include <limits>

namespace Lib::Engine
{

namespace
{

// A path through a corner must not slip between the two edges that meet there.
constexpr double CornerTolerance = 1e-9;

// Walls mostly stand at right angles. Their sides must be exactly where an unturned box would have them.
constexpr double RightAngleTolerance = 1e-6;

// Both are floats, so that every build of the maths library agrees.
double Rounded(double sineOrCosine)
{
    // A quarter turn in float has a cosine of about -0.00000004, which becomes 0, while its sine
    // rounds to exactly 1.
    return std::abs(sineOrCosine) < RightAngleTolerance ? 0 : double(float(sineOrCosine));
}

// Turns clockwise: +y goes to (sine, cosine).
class Placement
{
public:
    explicit Placement(const Pose2D& pose)
        : _position(pose.Position),
          _scale(pose.Scale),
          _sine(Rounded(std::sin(double(pose.Rotation)))),
          _cosine(Rounded(std::cos(double(pose.Rotation))))
    {}

    Point2D Point(Vector2 local) const { return Turned(Point2D(local) * _scale); }

    Point2D Turned(Point2D scaled) const
    {
        // After a quarter turn, (2, 1) lands at (1, -2) from the position.
        return {_position.x + (scaled.x * _cosine + scaled.y * _sine),
                _position.y + (scaled.y * _cosine - scaled.x * _sine)};
    }

private:
    Point2D _position, _scale;
    double _sine, _cosine;
};

// Out is the way turned clockwise, so it leads outwards when the outline runs counterclockwise.
// The two ends must differ, because the way is divided by its length.
PlacedShape::Edge MakeEdge(Point2D from, Point2D to)
{
    Point2D way = to - from;
    double length = std::sqrt(way.x * way.x + way.y * way.y);
    Point2D along = way / length;
    return {from, to, along, {along.y, -along.x}, length};
}

void PlaceBox(PlacedShape& placed, const Shape2D& box, const Placement& placement, Vector2 scale)
{
    // A negative scale mirrors the offset but can't make a size negative: size 3, offset 1 and
    // scale -2 give half a size of 3 and a centre at -2.
    Point2D half = Point2D(box.Size()) * glm::abs(Point2D(scale)) * 0.5;
    // Written this way round so that NaN also leaves the box Void.
    if (!(half.x > 0 && half.y > 0))
        return;

    Point2D centre = Point2D(box.Offset()) * Point2D(scale);
    Point2D rightBelow = placement.Turned({centre.x + half.x, centre.y - half.y});
    Point2D rightAbove = placement.Turned({centre.x + half.x, centre.y + half.y});
    Point2D leftAbove = placement.Turned({centre.x - half.x, centre.y + half.y});
    Point2D leftBelow = placement.Turned({centre.x - half.x, centre.y - half.y});

    placed.Edges.reserve(4);

    // the order in which equally near sides win: +x, -x, +y, -y
    placed.Edges.push_back(MakeEdge(rightBelow, rightAbove));
    // Each side runs counterclockwise on its own, whatever the order of the list: this one goes
    // down, so its Out is -x.
    placed.Edges.push_back(MakeEdge(leftAbove, leftBelow));
    placed.Edges.push_back(MakeEdge(rightAbove, leftAbove));
    placed.Edges.push_back(MakeEdge(leftBelow, rightBelow));
    placed.Type = Shape2D::Kind::Box;
}

void PlacePolygon(PlacedShape& placed, const Shape2D& polygon, const Placement& placement, Vector2 scale)
{
    // A scale of 0 would flatten the polygon to a line, with edges that may have no length.
    if (scale.x == 0 || scale.y == 0)
        return;

    // Twice the signed area, positive for a counterclockwise outline: (0, 0), (4, 0), (0, 3) gives
    // 12. A scale that mirrors turns the sign round. Measuring from the first corner keeps the
    // numbers small far from the origin.
    double area = 0;
    placed.Edges.reserve(polygon.Edges().size());
    for (auto& edge : polygon.Edges())
    {
        placed.Edges.push_back(MakeEdge(placement.Point(edge.From), placement.Point(edge.To)));
        Point2D from = placed.Edges.back().From - placed.Edges[0].From;
        Point2D to = placed.Edges.back().To - placed.Edges[0].From;
        area += from.x * to.y - from.y * to.x;
    }

    // the outline may run either way round
    if (area < 0)
        for (auto& edge : placed.Edges)
            edge.Out = -edge.Out;

    if (!placed.Edges.empty())
        placed.Type = Shape2D::Kind::Polygon;
}

// Is the point's line towards +x cut by the edge?
bool Crosses(const PlacedShape::Edge& edge, Point2D point)
{
    // A corner at exactly the point's height counts as below it, so of two edges rising through it
    // only the upper one is cut. Level edges always end here, which keeps the division below from
    // dividing by 0.
    if ((edge.From.y > point.y) == (edge.To.y > point.y))
        return false;

    double part = (point.y - edge.From.y) / (edge.To.y - edge.From.y);
    return point.x < edge.From.x + part * (edge.To.x - edge.From.x);
}

// Treats the moving circle as a point and the corner as a circle of that radius. From (3, 0)
// upwards with radius 5, the point (0, 5) is 5 ahead and 3 aside; the root of 25 - 9 is 4, so they
// touch after 1.
std::optional<ShapeTouch> TouchPoint(Point2D point, Point2D from, double radius, Point2D direction)
{
    Point2D way = point - from;
    double ahead = glm::dot(way, direction);
    // Moving away from a point never touches it, even when the circle already covers it.
    if (ahead <= 0)
        return std::nullopt;

    double aside = direction.x * way.y - direction.y * way.x;
    double depth = radius * radius - aside * aside;
    if (depth < 0)
        return std::nullopt;

    double distance = std::max(ahead - std::sqrt(depth), 0.0);
    Point2D normal = from + direction * distance - point;
    double length = glm::length(normal);
    // With radius 0 the path ends on the point itself, and only the direction can give a normal.
    return ShapeTouch{distance, length > 0 ? normal / length : -direction};
}

std::optional<ShapeTouch> TouchFace(const PlacedShape::Edge& edge, Point2D from, double radius, Point2D direction)
{
    Point2D way = from - edge.From;
    double height = glm::dot(way, edge.Out);
    // The normal faces the side where the centre is, so an edge can be hit from behind too.
    Point2D normal = height < 0 ? -edge.Out : edge.Out;
    double speed = -glm::dot(direction, normal);
    double gap = std::abs(height) - radius;
    // A circle that already reaches over the edge's line is left to the corner tests.
    if (speed <= 0 || gap < 0)
        return std::nullopt;

    double distance = gap / speed;
    // Where along the edge the contact lies. Beyond either end it is up to TouchPoint at the
    // corner.
    double place = glm::dot(way + direction * distance, edge.Along);
    if (place < -CornerTolerance || place > edge.Length + CornerTolerance)
        return std::nullopt;

    return ShapeTouch{distance, normal};
}

// Looks for a side of a with every corner of b strictly in front of it. A corner on the line is no
// gap, so touching counts.
bool HasGap(const PlacedShape& a, const PlacedShape& b)
{
    return std::ranges::any_of(a.Edges, [&](const PlacedShape::Edge& side) {
        return std::ranges::all_of(
            b.Edges, [&](const PlacedShape::Edge& other) { return glm::dot(other.From - side.From, side.Out) > 0; });
    });
}

}

void PlacedShape::Place(const Shape2D& shape, const Pose2D& pose)
{
    // Set first, so that a box or polygon turned down below stays Void without edges. Bounds of a
    // Void shape may be old and mean nothing.
    Type = Shape2D::Kind::Void;
    Edges.clear();
    Placement placement(pose);

    switch (shape.Type())
    {
    case Shape2D::Kind::Void:
        return;

    case Shape2D::Kind::Circle:
        Type = Shape2D::Kind::Circle;
        Centre = placement.Point(shape.Offset());
        // A circle stays a circle under uneven scale and takes the larger factor: radius 1 with
        // scale (2, -3) becomes 3.
        Radius = std::max(double(shape.Radius()), 0.0) *
                 std::max(std::abs(double(pose.Scale.x)), std::abs(double(pose.Scale.y)));
        Lower = Centre - Radius;
        Upper = Centre + Radius;
        return;

    case Shape2D::Kind::Box:
        PlaceBox(*this, shape, placement, pose.Scale);
        break;

    case Shape2D::Kind::Polygon:
        PlacePolygon(*this, shape, placement, pose.Scale);
        break;
    }

    Lower = Point2D(std::numeric_limits<double>::infinity());
    Upper = -Lower;
    for (auto& edge : Edges)
    {
        Lower = glm::min(Lower, edge.From);
        Upper = glm::max(Upper, edge.From);
    }
}

Nearness Measure(const PlacedShape& shape, Point2D point)
{
    if (shape.Type == Shape2D::Kind::Circle)
    {
        Point2D way = point - shape.Centre;
        double distance = glm::length(way);
        return {distance - shape.Radius, distance > 0 ? way / distance : Point2D(0, 1)};
    }

    // Every corner begins an edge, so the ends need no look.
    double nearest = std::numeric_limits<double>::infinity();
    const PlacedShape::Edge* nearestEdge = nullptr;
    bool isCorner = false;
    bool isInside = false;
    for (auto& edge : shape.Edges)
    {
        // Each cut switches between outside and inside. This must happen before the continue, as
        // edges that can't be nearest count too.
        isInside ^= Crosses(edge, point);
        Point2D way = point - edge.From;
        double place = glm::dot(way, edge.Along);
        // Past this end, the corner belongs to the edge that begins there.
        if (place > edge.Length)
            continue;

        double distance = place < 0 ? glm::length(way) : std::abs(glm::dot(way, edge.Out));
        // Only a strictly smaller distance replaces the edge, so among equals the first in the
        // list wins.
        if (distance < nearest)
        {
            nearest = distance;
            nearestEdge = &edge;
            isCorner = place < 0;
        }
    }
    if (!nearestEdge)
        return {nearest, {0, 1}};

    // Away leads from the border to the point, or back when the point is inside
    double sign = isInside ? -1 : 1;
    Point2D way = point - nearestEdge->From;
    if (isCorner && nearest > 0)
        return {sign * nearest, way * (sign / nearest)};

    bool isBehind = glm::dot(way, nearestEdge->Out) < 0;
    // Either way, the point minus Away times the distance lands on the border. In a box from -2 to
    // 2, the point (1.5, 0) gives -0.5 and +x, which leads to (2, 0).
    return {sign * nearest, isBehind == isInside ? nearestEdge->Out : -nearestEdge->Out};
}

// Reports borders ahead only, from inside as well, so callers that care about a start in overlap
// must measure it first.
std::optional<ShapeTouch> FirstTouch(const PlacedShape& shape, Point2D from, double radius, Point2D direction,
                                     double length)
{
    std::optional<ShapeTouch> first;
    auto take = [&](const std::optional<ShapeTouch>& touch) {
        if (touch && touch->Distance <= length && (!first || touch->Distance < first->Distance))
            first = touch;
    };

    if (shape.Type == Shape2D::Kind::Circle)
        take(TouchPoint(shape.Centre, from, radius + shape.Radius, direction));

    for (auto& edge : shape.Edges)
    {
        // Faces and corners together form the outline grown by the radius. Testing one corner for
        // each edge covers them all once.
        take(TouchFace(edge, from, radius, direction));
        take(TouchPoint(edge.From, from, radius, direction));
    }
    return first;
}

// If two boxes are apart, a side of one of them has the other wholly in front, so both must be
// asked. This holds for convex shapes only.
bool BoxesTouch(const PlacedShape& a, const PlacedShape& b) { return !HasGap(a, b) && !HasGap(b, a); }

}
