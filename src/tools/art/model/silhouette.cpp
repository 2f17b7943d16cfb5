#include "tools/art/model/silhouette.h"

#include <meshoptimizer.h>

using namespace Lib::Engine;

namespace Lib::Art
{

static constexpr float mostError = 0.06f; // in units

std::vector<std::int32_t> SilhouetteOf(const MeshData& mesh)
{
    if (mesh.Triangles.empty())
        return {};

    // Vertices that differ only in paint or normal count as one: a faceted prop has two to three times as many.
    const auto count = mesh.Triangles.size();
    const float* points = &mesh.Vertices[0].x;
    std::vector<std::int32_t> welded(count), simple(count);
    meshopt_generateShadowIndexBuffer(welded.data(), mesh.Triangles.data(), count, points, mesh.Vertices.size(),
                                      sizeof(Vector3), sizeof(Vector3));

    // Props are made of boxes, which can spare no triangle, and of leaves, which would come apart: light would fall
    // through the shadows of trees.
    const bool isFigure = !mesh.Weights.empty();
    if (!isFigure)
        return welded;

    const float extent = meshopt_simplifyScale(points, mesh.Vertices.size(), sizeof(Vector3));
    simple.resize(meshopt_simplify(simple.data(), welded.data(), count, points, mesh.Vertices.size(), sizeof(Vector3),
                                   count / 9 * 3, mostError / extent));
    meshopt_optimizeVertexCache(simple.data(), simple.data(), simple.size(), mesh.Vertices.size());
    return simple;
}

}
