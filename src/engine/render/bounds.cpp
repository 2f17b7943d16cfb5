/*
 * Calculates with boxes along the axes, held as a centre and half a size, and tests them against
 * the six planes of a view. Frustum derives the planes from the matrix once, and Touches then
 * needs only the sign of a distance for each plane.
 */
#include "engine/render/bounds.h"

#include "engine/describe/type_builder.h"
#include "engine/scene/rotation.h"

#include <glm/common.hpp>
#include <glm/geometric.hpp>
#include <glm/matrix.hpp>

#include <algorithm>

namespace Lib::Engine
{

Bounds Bounds::Around(std::span<const Vector3> points)
{
    if (points.empty())
        return {};
    auto min = points.front(), max = min;
    for (auto& point : points)
    {
        min = glm::min(min, point);
        max = glm::max(max, point);
    }
    return Between(min, max);
}

Bounds Bounds::Moved(const Matrix4& matrix) const
{
    Vector3 extents(0);
    // Each column tells where an axis of the box goes; the sum of absolute values reaches the
    // farthest corner. A cube with extents 1, turned 45 degrees about z, gets 0.71 + 0.71 = 1.41
    // in x and y.
    for (int axis = 0; axis < 3; ++axis)
        extents += glm::abs(Vector3(matrix[axis])) * Extents[axis];
    return {MovePoint(matrix, Center), extents};
}

Bounds Bounds::Joined(const Bounds& other) const
{
    return Between(glm::min(Min(), other.Min()), glm::max(Max(), other.Max()));
}

bool Bounds::MayHide(const Bounds& other, const Vector3& eye) const
{
    // At each share of the way to the eye, the sight of the other one fills a box that much smaller. Along an axis the
    // two meet from one share on, or up to one.
    const auto way = eye - other.Center, apart = Center - other.Center, reach = Extents + other.Extents;
    float first = 0, last = 1;
    for (int axis = 0; axis < 3; ++axis)
        for (float side : {-1.f, 1.f})
        {
            // The boxes meet on this side while share * loss <= room. On one axis, with the other
            // one at 0, this one at 5, both extents 1 and the eye at 10, first becomes -3 / -9 =
            // 1/3 and last 7 / 11.
            const float room = reach[axis] - side * apart[axis];
            const float loss = other.Extents[axis] - side * way[axis];
            if (loss > 0)
                last = std::min(last, room / loss);
            else if (loss < 0)
                first = std::max(first, room / loss);
        }
    return first <= last;
}

void Bounds::Describe(TypeBuilder<Bounds>& type) { type.Define({FIELD(Center), FIELD(Extents)}); }

Frustum::Frustum(const Matrix4& viewProjection)
{
    // The matrix is indexed by columns, but the planes are sums and differences of its rows: -w <=
    // x <= w gives w + x >= 0 and w - x >= 0.
    const auto rows = glm::transpose(viewProjection);
    for (int axis = 0; axis < 3; ++axis)
    {
        _planes[2 * axis] = rows[3] + rows[axis];
        _planes[2 * axis + 1] = rows[3] - rows[axis];
    }
}

bool Frustum::Touches(const Bounds& bounds, const Bounds& other) const
{
    return std::ranges::all_of(_planes, [&](auto& plane) {
        const Vector3 normal(plane);
        auto reaches = [&](const Bounds& box) {
            return glm::dot(normal, box.Center) + glm::dot(glm::abs(normal), box.Extents) + plane.w >= 0;
        };
        // One box on the inner side of a plane is enough, so two boxes outside on opposite sides
        // still touch.
        return reaches(bounds) || reaches(other);
    });
}

}
