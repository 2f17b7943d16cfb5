#pragma once

#include "engine/base/vectors.h"

#include <cstdint>
#include <memory>
#include <span>
#include <vector>

namespace Lib::Engine
{

// Where a shape stands on the battle plane, whose (x, y) is the level's (x, z). The rotation is in radians,
// clockwise: local +y points to (sin r, cos r).
struct Pose2D
{
    Vector2 Position{0, 0};
    float Rotation = 0;
    Vector2 Scale{1, 1};
};

// A circle, box or polygon around its own origin. Offsets are scaled, then turned, then moved. Copying one is cheap.
class Shape2D
{
public:
    enum class Kind : std::uint8_t
    {
        Void,
        Circle,
        Box,
        Polygon
    };

    struct Edge
    {
        Vector2 From, To;
    };

    // the outline of a ring in steps of ten degrees
    static constexpr int MaxPoints = 74;

    // has no area; nothing finds it
    Shape2D() = default;

    // The world radius grows with the larger side of the scale. Radius 0 is a point, a negative one counts as 0.
    static Shape2D Circle(float radius, Vector2 offset = {0, 0});

    // void when a side is 0
    static Shape2D Box(Vector2 size, Vector2 offset = {0, 0});

    // Any outline; a point is inside when a line from there crosses it an odd number of times. Points may repeat and
    // edges may coincide, as in a ring that is cut open at one place: such a cut is no border. Throws an ArgumentError
    // for more than MaxPoints points.
    static Shape2D Polygon(std::span<const Vector2> points);

    Kind Type() const { return _type; }
    float Radius() const { return _radius; }
    Vector2 Size() const { return _size; }
    Vector2 Offset() const { return _offset; }

    // the border of a polygon
    std::span<const Edge> Edges() const;

    bool IsFinite() const;

private:
    Kind _type = Kind::Void;
    float _radius = 0;
    Vector2 _size{0, 0};
    Vector2 _offset{0, 0};
    std::shared_ptr<const std::vector<Edge>> _edges;
};

bool IsFinite(const Pose2D& pose);

}
