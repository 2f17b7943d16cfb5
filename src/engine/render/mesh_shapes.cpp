#include "engine/render/mesh_shapes.h"

#include "engine/describe/type_builder.h"

#include <glm/geometric.hpp>

#include <cmath>
#include <numbers>

namespace Lib::Engine
{

namespace
{

constexpr float Pi = std::numbers::pi_v<float>;
constexpr int Sides = 16;
constexpr int RingsOfHalfBall = 4;

// `right` and `up` are the square's sides as its viewer sees them.
void AddSquare(MeshData& data, const Vector3& center, const Vector3& right, const Vector3& up)
{
    const auto first = static_cast<std::int32_t>(data.Vertices.size());
    for (Vector2 corner : {Vector2(0, 0), Vector2(1, 0), Vector2(0, 1), Vector2(1, 1)})
    {
        data.Vertices.push_back(center + right * (corner.x - 0.5f) + up * (corner.y - 0.5f));
        data.Normals.push_back(glm::cross(up, right));
        data.Coordinates[0].push_back(corner);
    }
    for (int corner : {0, 2, 1, 2, 3, 1})
        data.Triangles.push_back(first + corner);
}

MeshData Box()
{
    MeshData data;
    const Vector3 x(1, 0, 0), y(0, 1, 0), z(0, 0, 1);
    for (auto [right, up] : {std::pair(x, y), {z, y}, {-x, y}, {-z, y}, {x, z}, {x, -z}})
        AddSquare(data, glm::cross(up, right) * 0.5f, right, up);
    for (auto& corner : data.Vertices)
        data.WeldedNormals.push_back(glm::normalize(corner));
    return data;
}

// A point of an outline that is turned about the y axis: x is the distance from it.
struct Ring
{
    Vector2 Place;
    Vector2 Normal;
};

// The outline runs from the bottom to the top.
MeshData Turned(const std::vector<Ring>& rings)
{
    MeshData data;
    const float bottom = rings.front().Place.y, height = rings.back().Place.y - bottom;
    for (auto& ring : rings)
        for (int side = 0; side <= Sides; ++side)
        {
            // the seam lies at the back, so that a picture's middle faces a viewer who looks along +z
            const float around = static_cast<float>(side) / Sides;
            const Vector3 out(-std::sin(around * 2 * Pi), 0, std::cos(around * 2 * Pi));
            data.Vertices.push_back(out * ring.Place.x + Vector3(0, ring.Place.y, 0));
            data.Normals.push_back(out * ring.Normal.x + Vector3(0, ring.Normal.y, 0));
            data.Coordinates[0].push_back({around, (ring.Place.y - bottom) / height});
        }

    for (int ring = 0; ring + 1 < std::ssize(rings); ++ring)
    {
        auto &lower = rings[ring].Place, &upper = rings[ring + 1].Place;
        for (int side = 0; side < Sides && lower != upper; ++side)
        {
            const int below = ring * (Sides + 1) + side, above = below + Sides + 1;
            if (lower.x > 0)
                data.Triangles.insert(data.Triangles.end(), {below, above, below + 1});
            if (upper.x > 0)
                data.Triangles.insert(data.Triangles.end(), {above, above + 1, below + 1});
        }
    }
    return data;
}

// two half balls, so far apart
MeshData Rounded(float gap)
{
    std::vector<Ring> rings;
    for (int half : {0, 1})
        for (int step = 0; step <= RingsOfHalfBall; ++step)
        {
            const int fromBottom = half * RingsOfHalfBall + step;
            const float angle = static_cast<float>(fromBottom) * Pi / (2 * RingsOfHalfBall);
            const bool isPole = fromBottom % (2 * RingsOfHalfBall) == 0;
            const Vector2 normal(isPole ? 0 : std::sin(angle), -std::cos(angle));
            rings.push_back({normal * 0.5f + Vector2(0, half ? gap / 2 : -gap / 2), normal});
        }
    return Turned(rings);
}

MeshData Cylinder()
{
    const Vector2 down(0, -1), out(1, 0), up(0, 1);
    auto data = Turned({{{0, -0.5f}, down},
                        {{0.5f, -0.5f}, down},
                        {{0.5f, -0.5f}, out},
                        {{0.5f, 0.5f}, out},
                        {{0.5f, 0.5f}, up},
                        {{0, 0.5f}, up}});
    for (auto& point : data.Vertices)
        data.WeldedNormals.push_back(glm::normalize(point));
    return data;
}

}

MeshData MakeShape(MeshShape shape)
{
    MeshData flat;
    switch (shape)
    {
    case MeshShape::Quad:
        AddSquare(flat, Vector3(0), {1, 0, 0}, {0, 1, 0});
        break;
    case MeshShape::Ground:
        AddSquare(flat, Vector3(0), {1, 0, 0}, {0, 0, 1});
        break;
    case MeshShape::Box:
        return Box();
    case MeshShape::Ball:
        return Rounded(0);
    case MeshShape::Cylinder:
        return Cylinder();
    case MeshShape::Capsule:
        return Rounded(1);
    }
    return flat;
}

void Describe(EnumBuilder<MeshShape>& values)
{
    values.Define({VALUE(Quad), VALUE(Ground), VALUE(Box), VALUE(Ball), VALUE(Cylinder), VALUE(Capsule)});
}

}
