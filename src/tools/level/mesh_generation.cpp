#include "tools/level/mesh_generation.h"

#include "engine/base/format.h"
#include "engine/base/numbers.h"

#include <algorithm>

namespace App::Client::Battle::Graphics::MeshGeneration
{

using namespace Lib::Engine;

bool ForbidZone::Intersects(const ForbidZone& other) const
{
    const Vector2 gap = glm::abs(Centre - other.Centre) - (Size + other.Size) / 2.f;
    return gap.x <= 0 && gap.y <= 0;
}

static MeshData MeshOf(const std::vector<VertexData>& vertices, int perSide, float spacing)
{
    MeshData mesh;
    for (int index = 0; auto& vertex : vertices)
    {
        mesh.Vertices.emplace_back(float(index % perSide) * spacing, vertex.Height, float(index / perSide) * spacing);
        if (vertex.VertexNormal)
            mesh.Normals.push_back(*vertex.VertexNormal);
        ++index;
    }

    auto add = [&](std::initializer_list<std::int32_t> corners) {
        if (std::ranges::any_of(corners, [&](auto corner) { return vertices[corner].ActiveVertex; }))
            mesh.Triangles.insert(mesh.Triangles.end(), corners);
    };
    for (int row = 0; row < perSide - 1; ++row)
        for (int column = 0; column < perSide - 1; ++column)
        {
            const int south = column + perSide * row, north = south + perSide;
            add({south, north, north + 1});
            add({north + 1, south + 1, south});
        }
    return mesh;
}

MeshChunks AMeshGenerator::Generate(const PlacedTerrain& terrain, std::span<const ForbidZone> zones) const
{
    const float chunkSize = float(Size) / float(ChunksCount);
    const int perSide = TruncTo<int>(VerticesDensityPerSide * chunkSize);
    if (perSide < 2)
        return {};
    const float spacing = chunkSize / float(perSide - 1);

    auto verticesOf = [&](Vector2 corner) {
        auto isFree = [&](Vector2 point) {
            return std::ranges::none_of(zones, [&](auto& zone) { return zone.Contains(point); });
        };
        auto covers = [&](auto& zone) { return zone.Contains(corner) && zone.Contains(corner + chunkSize); };

        std::vector<VertexData> vertices;
        if (std::ranges::any_of(zones, covers))
            return vertices;
        for (int index = 0; index < perSide * perSide; ++index)
        {
            const Vector2 point = corner + Vector2(index % perSide, index / perSide) * spacing;
            vertices.push_back(GenerateVertex(terrain, point));
            vertices.back().ActiveVertex &= isFree(point);
        }
        return vertices;
    };

    MeshChunks made;
    std::optional<std::size_t> commonMesh;
    for (int x = 0; x < ChunksCount; ++x)
        for (int z = 0; z < ChunksCount; ++z)
        {
            const Vector2 corner = Square().Centre - float(Size) / 2 + Vector2(x, z) * chunkSize;
            const auto vertices = verticesOf(corner);
            if (std::ranges::none_of(vertices, &VertexData::ActiveVertex))
                continue;

            const bool isCommon = std::ranges::all_of(
                vertices, [](auto& vertex) { return vertex.ActiveVertex && vertex.CanUseCommonMesh; });
            const auto mesh = isCommon && commonMesh ? *commonMesh : made.Meshes.size();
            if (mesh == made.Meshes.size())
                made.Meshes.push_back(MeshOf(vertices, perSide, spacing));
            if (isCommon)
                commonMesh = mesh;
            made.Chunks.push_back({Format("{0} ({1}, {2})", Name(), x, z), {corner.x, ChunkHeight(), corner.y}, mesh});
        }
    return made;
}

VertexData TerrainMeshGenerator::GenerateVertex(const PlacedTerrain& terrain, Vector2 point) const
{
    const float sample = terrain.HeightAt(point), height = std::abs(sample) < 0.001f ? 0 : sample;
    const Vector3 normal = terrain.NormalAt(point);
    return {height, normal, true, height == 0 && glm::distance(normal, Vector3(0, 1, 0)) < 1e-5f};
}

VertexData WaterMeshGenerator::GenerateVertex(const PlacedTerrain& terrain, Vector2 point) const
{
    return {0, {}, terrain.HeightAt(point) <= Position.y + WaterLevelOffset, true};
}

std::vector<MeshChunks> WaterMeshGenerator::GlobalGenerate(std::vector<WaterMeshGenerator> generators,
                                                           const PlacedTerrain& terrain, std::vector<ForbidZone> zones)
{
    std::ranges::stable_sort(generators, {}, &WaterMeshGenerator::Size);
    std::vector<MeshChunks> made;
    for (auto& generator : generators)
    {
        made.push_back(generator.Generate(terrain, zones));
        zones.push_back(generator.Square());
    }
    return made;
}

}
