#include "engine/render/terrain_chunk.h"
#include "engine/render/terrain_data.h"

#include <glm/geometric.hpp>
#include <gtest/gtest.h>

using namespace Lib::Engine;

TEST(HeightField, IsInterpolatedAndClampedAtTheRim)
{
    // level in the west, then rising by 1 in 1 to the east; the northern row lies 10 higher at its eastern end
    TerrainData data;
    data.Size = {6, 40};
    data.Columns = 4;
    data.Rows = 3;
    data.Heights = {0, 0, 2, 4, 0, 0, 2, 4, 0, 0, 2, 14};

    const struct
    {
        Vector2 Share;
        float Height;
    } cases[] = {{{0, 0}, 0}, {{0.5f, 0}, 1}, {{1, 0.75f}, 9}, {{1, 1}, 14}, {{3, -2}, 4}, {{-1, 5}, 0}};
    for (auto& c : cases)
        EXPECT_FLOAT_EQ(data.HeightAt(c.Share), c.Height) << c.Share.x << ", " << c.Share.y;

    EXPECT_EQ(data.NormalAt({0, 0}), Vector3(0, 1, 0));
    for (float east : {2 / 3.0f, 1.0f, 2.0f})
        EXPECT_LT(glm::distance(data.NormalAt({east, 0}), glm::normalize(Vector3(-1, 1, 0))), 1e-5f) << east;
}

TEST(HeightField, ChunksCoverItWithoutACrack)
{
    // 4 x 3 chunks, the last ones narrow and odd, with a pit in the second of the second row and one in the last
    TerrainData data;
    data.Columns = 56;
    data.Rows = 44;
    data.Size = {55, 43};
    data.Heights.assign(56 * 44, 0);
    data.Heights[24 * 56 + 30] = data.Heights[42 * 56 + 54] = -1;

    for (int step : {1, 2})
    {
        // in a closed surface each inner edge is walked once in each direction
        std::map<std::array<float, 6>, int> edges;
        float area = 0;
        for (int z = 0; z < TerrainChunk::CountFor(data.Rows); ++z)
            for (int x = 0; x < TerrainChunk::CountFor(data.Columns); ++x)
            {
                const auto made = TerrainChunk{x, z}.Triangulate(data, step);
                const bool isSloped = (z == 1 && (x == 1 || x == 2)) || (z == 2 && x == 3);
                EXPECT_EQ(made.Triangles.size() > 6, isSloped) << x << ", " << z;
                for (std::size_t i = 0; i < made.Triangles.size(); i += 3)
                {
                    auto corner = [&](std::size_t k) { return made.Vertices[made.Triangles[i + k % 3]]; };
                    const float covered = glm::cross(corner(1) - corner(0), corner(2) - corner(0)).y / 2;
                    EXPECT_GT(covered, 0) << "clockwise from above";
                    area += covered;
                    for (std::size_t k = 0; k < 3; ++k)
                    {
                        const Vector3 a = corner(k), b = corner(k + 1);
                        ++edges[{a.x, a.y, a.z, b.x, b.y, b.z}];
                    }
                }
            }

        EXPECT_EQ(area, 55 * 43) << step;
        for (auto& [e, count] : edges)
        {
            const bool isRim =
                (e[0] == e[3] && (e[0] == 0 || e[0] == 55)) || (e[2] == e[5] && (e[2] == 0 || e[2] == 43));
            EXPECT_TRUE(isRim || edges.contains({e[3], e[4], e[5], e[0], e[1], e[2]})) << e[0] << ", " << e[2];
        }
    }
}
