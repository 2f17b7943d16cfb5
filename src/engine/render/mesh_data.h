#pragma once

#include "engine/base/vectors.h"
#include "engine/render/color32.h"

#include <array>
#include <cstdint>
#include <vector>

namespace Lib::Engine
{

// The bones that move a vertex, the heaviest first. The weights add up to 1.
struct BoneWeights
{
    std::array<std::uint8_t, 4> Bones{};
    std::array<float, 4> Weights{1, 0, 0, 0};

    bool operator==(const BoneWeights&) const = default;
};

// A run of a mesh's indices that is drawn with one material.
struct SubMesh
{
    int First = 0;
    int Count = 0;

    bool operator==(const SubMesh&) const = default;
};

// What a mesh is made of. Each list of the first group has one element per vertex, or none at all.
struct MeshData
{
    std::vector<Vector3> Vertices;
    std::vector<Vector3> Normals;
    std::vector<Vector3> WeldedNormals; // equal for all vertices at one place, for outlines; else the normals serve
    std::vector<Color32> Colors;        // else white
    std::vector<Color32> SecondColors;  // else all 0
    std::array<std::vector<Vector2>, 3> Coordinates;
    std::vector<BoneWeights> Weights;

    std::vector<std::int32_t> Triangles; // three vertices each, clockwise when seen from the front

    // Fewer triangles with nearly the same outline, for the passes that show nothing else. None: all serve.
    std::vector<std::int32_t> Silhouette;

    std::vector<SubMesh> SubMeshes; // none: all triangles are one
    std::vector<Matrix4> BindPoses; // per bone, from the mesh's space into the bone's

    // Empties all lists and keeps their memory.
    void Clear();

    // So that taking over ever larger contents seldom allocates.
    void MakeRoomFor(const MeshData& data);

    // An ArgumentError for lists of unequal length and for an index beyond the vertices, triangles or bones.
    void Check() const;

    // From the triangles: the mean of those that share a vertex, weighted by their areas.
    void ComputeNormals();

    bool operator==(const MeshData&) const = default;

    // in the order of the members
    static void VisitLists(auto& data, const auto& visit)
    {
        [&](auto&... lists) { (visit(lists), ...); }(data.Vertices, data.Normals, data.WeldedNormals, data.Colors,
                                                     data.SecondColors, data.Coordinates[0], data.Coordinates[1],
                                                     data.Coordinates[2], data.Weights, data.Triangles, data.Silhouette,
                                                     data.SubMeshes, data.BindPoses);
    }
};

}
