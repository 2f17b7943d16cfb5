/*
 * Makes the mesh and bounds of one square of the height field. Lines picks the samples to use, and
 * Triangulate turns them into a grid of vertices and joins these by triangles. A level chunk
 * shrinks to its corners, so its neighbours must give up their vertices along the common side.
 * Each chunk finds that out by itself, asking IsLevel of the four around it, and needs none of
 * their meshes.
 */
#include "engine/render/terrain_chunk.h"

#include "engine/render/terrain_data.h"

namespace Lib::Engine
{

// The columns or rows that a chunk uses; the last chunk may be narrower.
static std::vector<int> Lines(int chunk, int samples, int step)
{
    // The last line belongs to the next chunk too, so that they meet. With 40 samples, chunk 2
    // ends at 39, and a step of 2 gives 32, 34, 36, 38, 39.
    const int last = std::min((chunk + 1) * TerrainChunk::Cells, samples - 1);
    std::vector<int> lines;
    for (int line = chunk * TerrainChunk::Cells; line < last; line += step)
        lines.push_back(line);
    lines.push_back(last);
    return lines;
}

// The margin is 3 because with a step of 2 the first inner line lies 2 samples away, and its
// normals read one further. Sample repeats the rim, so a chunk at the field's edge can be level as
// well.
bool TerrainChunk::IsLevel(const TerrainData& data) const
{
    // A neighbour's first inner line is joined to the corners, so it must lie level too, with its normals.
    constexpr int margin = 3;
    const float height = data.Sample(X * Cells, Z * Cells);
    for (int row = Z * Cells - margin; row <= (Z + 1) * Cells + margin; ++row)
        for (int column = X * Cells - margin; column <= (X + 1) * Cells + margin; ++column)
            if (data.Sample(column, row) != height)
                return false;
    return true;
}

Bounds TerrainChunk::LocalBounds(const TerrainData& data) const
{
    // Reads every sample whatever step the mesh has, so the bounds hold for both.
    const auto columns = Lines(X, data.Columns, 1), rows = Lines(Z, data.Rows, 1);
    float lowest = data.Sample(columns.front(), rows.front()), highest = lowest;
    for (int row : rows)
        for (int column : columns)
        {
            lowest = std::min(lowest, data.Sample(column, row));
            highest = std::max(highest, data.Sample(column, row));
        }
    const Vector2 from = data.Spacing() * Vector2(columns.front(), rows.front());
    const Vector2 to = data.Spacing() * Vector2(columns.back(), rows.back());
    return Bounds::Between({from.x, lowest, from.y}, {to.x, highest, to.y});
}

MeshData TerrainChunk::Triangulate(const TerrainData& data, int step) const
{
    // A step of a whole chunk leaves the first and last line: four vertices and two triangles.
    if (IsLevel(data))
        step = Cells;
    const auto columns = Lines(X, data.Columns, step), rows = Lines(Z, data.Rows, step);

    MeshData made;
    for (int row : rows)
        for (int column : columns)
        {
            const Vector2 place = data.Spacing() * Vector2(column, row);
            made.Vertices.emplace_back(place.x, data.Sample(column, row), place.y);
            made.Normals.push_back(data.SampleNormal(column, row));
        }

    // towards a level neighbour, a side's vertices fall into its corners
    auto isLevelAt = [&](int x, int z) {
        // Beyond the field there is nothing to match, so sides on the rim keep their vertices.
        const bool exists = x >= 0 && z >= 0 && x < CountFor(data.Columns) && z < CountFor(data.Rows);
        return exists && TerrainChunk{x, z}.IsLevel(data);
    };
    const bool west = isLevelAt(X - 1, Z), east = isLevelAt(X + 1, Z);
    const bool south = isLevelAt(X, Z - 1), north = isLevelAt(X, Z + 1);
    const std::size_t lastX = columns.size() - 1, lastZ = rows.size() - 1;
    // Gives the index of a vertex, moved to the nearer corner on a side with a level neighbour.
    // With 16 cells, 0 to 8 go to the first corner and 9 to 16 to the last. The side is flat
    // there, so the surface keeps its shape.
    auto vertex = [&](std::size_t x, std::size_t z) {
        if ((z == 0 && south) || (z == lastZ && north))
            x = x * 2 <= lastX ? 0 : lastX;
        if ((x == 0 && west) || (x == lastX && east))
            z = z * 2 <= lastZ ? 0 : lastZ;
        return static_cast<std::int32_t>(z * columns.size() + x);
    };
    auto add = [&](std::int32_t a, std::int32_t b, std::int32_t c) {
        // Triangles whose corners fell together have no area and are left out; one between the two
        // halves spans the whole side.
        if (a != b && b != c && c != a)
            made.Triangles.insert(made.Triangles.end(), {a, b, c});
    };
    for (std::size_t z = 0; z < lastZ; ++z)
        for (std::size_t x = 0; x < lastX; ++x)
        {
            // Both triangles share the diagonal from south-west to north-east and turn the same
            // way, which keeps their front on the same side.
            add(vertex(x, z), vertex(x, z + 1), vertex(x + 1, z + 1));
            add(vertex(x + 1, z + 1), vertex(x + 1, z), vertex(x, z));
        }
    return made;
}

}
