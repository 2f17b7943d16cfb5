#pragma once

#include "engine/base/vectors.h"
#include "engine/describe/forward.h"

#include <array>
#include <span>

namespace Lib::Engine
{

// A box along the axes.
struct Bounds
{
    Vector3 Center{0, 0, 0};
    Vector3 Extents{0, 0, 0}; // half its size

    static Bounds Between(const Vector3& min, const Vector3& max) { return {(min + max) * 0.5f, (max - min) * 0.5f}; }

    // a point at the origin when there are none
    static Bounds Around(std::span<const Vector3> points);

    Vector3 Min() const { return Center - Extents; }
    Vector3 Max() const { return Center + Extents; }

    // the smallest box that holds this one after the move
    Bounds Moved(const Matrix4& matrix) const;

    // Whether a part of it may stand between the eye and the other one.
    bool MayHide(const Bounds& other, const Vector3& eye) const;

    // the smallest box that holds both
    Bounds Joined(const Bounds& other) const;

    bool operator==(const Bounds&) const = default;

    static void Describe(TypeBuilder<Bounds>& type);
};

// The room that a view and its projection show.
class Frustum
{
public:
    Frustum() = default;
    explicit Frustum(const Matrix4& viewProjection);

    // False only for what is surely outside, with all that lies between it and the other one.
    bool Touches(const Bounds& bounds, const Bounds& other) const;
    bool Touches(const Bounds& bounds) const { return Touches(bounds, bounds); }

private:
    std::array<Vector4, 6> _planes{}; // facing inwards
};

}
