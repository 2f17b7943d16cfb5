/*
 * Reads heights and normals from a grid of samples. HeightAt and NormalAt take a share of the size
 * and blend the four samples around it through Interpolated, while Sample and SampleNormal read at
 * whole columns and rows. Sample clamps its indices, and the others rely on that at the rim. Check
 * runs after loading and makes sure that the grid and its heights agree, without which the
 * clamping would not be enough.
 */
#include "engine/render/terrain_data.h"

#include "engine/base/numbers.h"
#include "engine/describe/type_builder.h"
#include "engine/render/texture.h"

#include <glm/common.hpp>
#include <glm/geometric.hpp>

#include <algorithm>

namespace Lib::Engine
{

template <class Read>
static auto Interpolated(const TerrainData& data, Vector2 share, Read read)
{
    // With 5 columns a share of 0.375 is at 1.5: halfway between columns 1 and 2. A share of 1
    // gives column 4, whose neighbour 5 is clamped back to 4.
    const Vector2 at = glm::clamp(share, 0.0f, 1.0f) * Vector2(data.Columns - 1, data.Rows - 1);
    const int column = TruncTo<int>(at.x), row = TruncTo<int>(at.y);
    const Vector2 part = at - Vector2(column, row);
    auto alongRow = [&](int y) { return glm::mix((data.*read)(column, y), (data.*read)(column + 1, y), part.x); };
    return glm::mix(alongRow(row), alongRow(row + 1), part.y);
}

float TerrainData::HeightAt(Vector2 share) const { return Interpolated(*this, share, &TerrainData::Sample); }

Vector3 TerrainData::NormalAt(Vector2 share) const
{
    // A blend of unit vectors that differ is shorter than 1, so it is brought back to length.
    return glm::normalize(Interpolated(*this, share, &TerrainData::SampleNormal));
}

float TerrainData::Sample(int column, int row) const
{
    return Heights[static_cast<std::size_t>(std::clamp(row, 0, Rows - 1)) * Columns +
                   std::clamp(column, 0, Columns - 1)];
}

Vector3 TerrainData::SampleNormal(int column, int row) const
{
    // Clamped first, so that at least one sample lies between west and east, and between south and
    // north, and the division below is never by 0. Inside the field the slope spans two spacings,
    // on the rim one.
    column = std::clamp(column, 0, Columns - 1);
    row = std::clamp(row, 0, Rows - 1);
    const int west = std::max(column - 1, 0), east = std::min(column + 1, Columns - 1);
    const int south = std::max(row - 1, 0), north = std::min(row + 1, Rows - 1);
    const Vector2 rise(Sample(east, row) - Sample(west, row), Sample(column, north) - Sample(column, south));
    const Vector2 slope = rise / (Spacing() * Vector2(east - west, north - south));
    return glm::normalize(Vector3(-slope.x, 1, -slope.y));
}

// What is wrong becomes level ground, so that nothing reads beyond the heights.
void TerrainData::Check()
{
    const bool isGrid = Columns >= 2 && Rows >= 2 && Heights.size() == static_cast<std::size_t>(Columns) * Rows;
    // Asks for sizes above 0 in this form so that a NaN fails as well.
    if (!isGrid || !(Size.x > 0 && Size.y > 0))
    {
        // The level field is in place before the throw, so data that stays in use can still be
        // read.
        Size = {1, 1};
        Columns = Rows = 2;
        Heights.assign(4, 0);
        throw FormatError("A terrain needs a size, at least 2 columns and 2 rows, and a height for each sample.");
    }
    if (Layers.size() > MostLayers || Splats.size() > MostLayers / 4)
        throw FormatError("A terrain has at most 8 layers and 2 splat textures.");
}

void TerrainLayer::Describe(TypeBuilder<TerrainLayer>& type) { type.Define({FIELD(Image), FIELD(TileSize)}); }

void TerrainData::Describe(TypeBuilder<TerrainData>& type)
{
    type.Define<Asset>({FIELD(Size), FIELD(Columns), FIELD(Rows), FIELD(Heights), FIELD(Layers), FIELD(Splats)});
    type.AfterLoad<&TerrainData::Check>();
}

}
