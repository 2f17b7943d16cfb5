#pragma once

#include "tools/level/outline.h"

#include <glm/common.hpp>
#include <glm/ext/vector_int2.hpp>

#include <vector>

namespace App::Level
{

// Every map lies somewhere in a square of this side.
inline constexpr float WorldSize = 1200;

using Sample = glm::ivec2;

// Points half a unit apart over a rectangle, its rim included, numbered row by row from the south-west.
class Lattice
{
public:
    static constexpr float Step = 0.5f;

    Lattice(Vector2 lower, Vector2 upper);

    int Columns() const { return _count.x; }
    int Rows() const { return _count.y; }
    std::size_t Count() const { return std::size_t(_count.x) * std::size_t(_count.y); }

    bool Has(Sample sample) const
    {
        return sample.x >= 0 && sample.y >= 0 && sample.x < _count.x && sample.y < _count.y;
    }
    std::size_t IndexOf(Sample sample) const { return std::size_t(sample.y * _count.x + sample.x); }
    Vector2 PointOf(Sample sample) const { return _lower + Vector2(sample) * Step; }

    // for a point outside, one of the rim
    Sample Nearest(Vector2 point) const;

    // visit(index, point) for at least all samples between two corners
    template <class Visit>
    void ForEach(Vector2 lower, Vector2 upper, const Visit& visit) const
    {
        const Sample first = Nearest(lower), last = Nearest(upper);
        for (int y = first.y; y <= last.y; ++y)
            for (int x = first.x; x <= last.x; ++x)
                visit(IndexOf({x, y}), PointOf({x, y}));
    }

    template <class Visit>
    void ForEach(const Visit& visit) const
    {
        ForEach(_lower, PointOf(_count), visit);
    }

    template <class Visit>
    void ForEachNear(const Outline& outline, float margin, const Visit& visit) const
    {
        ForEach(outline.Centre() - (outline.Radius() + margin), outline.Centre() + (outline.Radius() + margin), visit);
    }

private:
    Vector2 _lower;
    Sample _count;
};

// A number at each sample; mostly a distance to something, negative inside of it.
struct Field
{
    // Distances are exact up to here, and no larger.
    static constexpr float Far = 16;

    explicit Field(const Lattice& samples) : Samples(samples), Values(samples.Count(), Far) {}

    Lattice Samples;
    std::vector<float> Values;

    // interpolated
    float At(Vector2 point) const;

    // Lowers the values to the distance from a band of this width along the line.
    void AddLine(std::span<const Vector2> line, float width);

    // The distances to what a line encloses whose last point is its first.
    static Field Enclosed(const Lattice& samples, std::span<const Vector2> line);
};

// Points about 2 apart on a curve through the given ones. A closed one ends with its first point.
std::vector<Vector2> SmoothLine(std::span<const Vector2> points, Vector2 origin, bool isClosed);

}
