/*
 * Cuts each triangle of a mesh with half planes, one after the other, and adds what is left. A
 * triangle becomes a polygon, Cut trims it once per plane, and the rest is split into a fan. The
 * polygons are static buffers shared between calls, so calls must not overlap.
 */
#include "engine/ui/graphics/mesh_cutting.h"

#include <glm/common.hpp>
#include <glm/geometric.hpp>

namespace Lib::Engine
{

using Polygon = std::vector<CanvasVertex>;

static void Cut(Polygon& polygon, const HalfPlane& plane)
{
    static Polygon left;
    left.clear();
    auto depthOf = [&](const CanvasVertex& vertex) { return glm::dot(vertex.Position - plane.Point, plane.Inward); };
    for (std::size_t i = 0; i < polygon.size(); ++i)
    {
        const auto &from = polygon[i], &to = polygon[(i + 1) % polygon.size()];
        if (depthOf(from) >= 0)
            left.push_back(from);
        // Only an edge with ends on opposite sides gets a new point. An end right on the line has
        // depth 0 and is already kept as a corner.
        if (depthOf(from) * depthOf(to) >= 0)
            continue;

        // Always from the same end: the neighbour, which walks this edge the other way, must find the very same point.
        const bool isForward = std::pair(from.Position.x, from.Position.y) < std::pair(to.Position.x, to.Position.y);
        const auto &a = isForward ? from : to, &b = isForward ? to : from;
        // Depths of 3 and -1 give 3 / 4. The signs differ here, so the divisor is never 0.
        const float share = depthOf(a) / (depthOf(a) - depthOf(b));
        left.push_back({a.Position + (b.Position - a.Position) * share, a.Color, glm::mix(a.Uv0, b.Uv0, share)});
    }
    polygon = left;
}

void AddCutMesh(MeshBuilder& mesh, const MeshBuilder& source, std::initializer_list<HalfPlane> planes)
{
    static Polygon polygon;
    for (auto& part : source.Parts())
    {
        mesh.UseTexture(part.Image);
        for (int i = part.First; i < part.First + part.Count; i += 3)
        {
            polygon.clear();
            for (int index : source.Indices().subspan(i, 3))
                polygon.push_back(source.Vertices()[index]);
            for (auto& plane : planes)
                Cut(polygon, plane);

            // All triangles of the fan share the first corner: five corners make three triangles,
            // and an empty polygon makes none.
            const int first = static_cast<int>(mesh.Vertices().size());
            for (auto& vertex : polygon)
                if (const int last = mesh.AddVertex(vertex); last >= first + 2)
                    mesh.AddTriangle(first, last - 1, last);
        }
    }
}

}
