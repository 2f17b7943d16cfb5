#include "tools/level/mesh_generation.h"

#include <gtest/gtest.h>

using namespace App::Client::Battle::Graphics::MeshGeneration;

// 2 x 2 chunks of 4 units with 3 x 3 vertices, away from the origin. The west is level; the east falls by 1.
TEST(PictureMeshes, KeepTheTrianglesWithAnActiveCorner)
{
    Lib::Engine::TerrainData heights;
    heights.Size = {8, 8};
    heights.Columns = 9;
    heights.Heights = {0, 0, 0, 0, 0, 0, -1, -1, -1, 0, 0, 0, 0, 0, 0, -1, -1, -1};
    const PlacedTerrain terrain{heights, {100, 0, 200}};

    auto sized = [](auto generator, float height, float density = 0.75f) {
        generator.Position = {104, height, 204};
        generator.Size = 8;
        generator.ChunksCount = 2;
        generator.VerticesDensityPerSide = density;
        return generator;
    };
    auto ground = sized(TerrainMeshGenerator(), 0);
    auto water = sized(WaterMeshGenerator(), -0.5f), flood = water, pond = water;
    flood.WaterLevelOffset = 0.6f;
    pond.Position = {106, -0.5f, 202};
    pond.Size = 4;
    const ForbidZone southWest[] = {{{102, 202}, {4, 4}}}, farCorner[] = {{{108, 208}, {5, 5}}};

    const struct
    {
        MeshChunks Made;
        std::vector<std::size_t> Triangles; // of the chunks, column by column
        std::size_t Meshes;
    } cases[] = {
        {ground.Generate(terrain, {}), {8, 8, 8, 8}, 3},
        {ground.Generate(terrain, southWest), {8, 8, 8}, 3}, // its rim takes the common mesh from its neighbour
        {ground.Generate(terrain, farCorner), {8, 8, 8, 6}, 3},
        {water.Generate(terrain, {}), {8, 8}, 2},
        {flood.Generate(terrain, {}), {8, 8, 8, 8}, 1},
        {WaterMeshGenerator::GlobalGenerate({water, pond}, terrain, {}).back(), {8}, 1},
        {sized(WaterMeshGenerator(), 1, 0.3f).Generate(terrain, {}), {}, 0}, // one point on a side
    };
    for (auto& c : cases)
    {
        std::vector<std::size_t> triangles;
        for (auto& chunk : c.Made.Chunks)
            triangles.push_back(c.Made.Meshes[chunk.Mesh].Triangles.size() / 3);
        EXPECT_EQ(triangles, c.Triangles) << "case " << &c - cases;
        EXPECT_EQ(c.Made.Meshes.size(), c.Meshes) << "case " << &c - cases;
    }

    auto& east = cases[0].Made.Chunks.back();
    EXPECT_EQ(east.Position + cases[0].Made.Meshes[east.Mesh].Vertices.back(), Vector3(108, -1, 208));
    EXPECT_EQ(cases[3].Made.Chunks.back().Position, Vector3(104, -0.5f, 204));
}
