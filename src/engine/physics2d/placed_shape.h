#pragma once

#include "engine/physics2d/shape2d.h"

#include <glm/ext/vector_double2.hpp>

#include <optional>
#include <vector>

namespace Lib::Engine
{

using Point2D = glm::dvec2;

// A shape in its place, ready to be measured: a circle, or the edges of a box or polygon. All in double, so that
// results are rounded only once, when they leave the scene.
struct PlacedShape
{
    struct Edge
    {
        Point2D From, To;

        // unit vectors; Out points away from the inside
        Point2D Along, Out;
        double Length;
    };

    Shape2D::Kind Type = Shape2D::Kind::Void;
    Point2D Centre{0, 0};
    double Radius = 0;
    std::vector<Edge> Edges;
    Point2D Lower{0, 0}, Upper{0, 0};

    void Place(const Shape2D& shape, const Pose2D& pose);
};

// Where a point stands to a shape. The distance to the border is negative inside. Away is a unit vector, from the
// shape towards the point; inside, it is the shortest way out.
struct Nearness
{
    double Distance;
    Point2D Away;
};

struct ShapeTouch
{
    double Distance;
    Point2D Normal;
};

// Every query measures with this function, so that overlaps, casts and distances agree.
Nearness Measure(const PlacedShape& shape, Point2D point);

// The way of a circle's centre until it first touches the shape, which it doesn't do at its start.
std::optional<ShapeTouch> FirstTouch(const PlacedShape& shape, Point2D from, double radius, Point2D direction,
                                     double length);

// Do two boxes touch?
bool BoxesTouch(const PlacedShape& a, const PlacedShape& b);

}
