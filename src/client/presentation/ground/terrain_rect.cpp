#include "client/presentation/ground/terrain_rect.h"

namespace App::Client::Battle::Graphics::TerrainRT
{

// The last rim at or before a pixel, also west and south of the origin.
static Pixel RimBefore(Pixel pixel, Pixel textureSize)
{
    return pixel - (pixel % textureSize + textureSize) % textureSize;
}

bool TerrainRect::Intersects(const TerrainRect& other) const
{
    return Min.x <= other.Max.x && other.Min.x <= Max.x && Min.y <= other.Max.y && other.Min.y <= Max.y;
}

TerrainRect TerrainRect::PlaceOnGrid(Pixel textureSize) const
{
    const Pixel corner = RimBefore(Min, textureSize);
    return {Min - corner, Max - corner};
}

void TerrainRect::SliceMeshAgainstGrid(Pixel textureSize, std::vector<TerrainRect>& pieces) const
{
    const Pixel cut = glm::max(RimBefore(Max, textureSize), Min);
    for (const TerrainRect piece :
         {TerrainRect{Min, cut}, {{cut.x, Min.y}, {Max.x, cut.y}}, {cut, Max}, {{Min.x, cut.y}, {cut.x, Max.y}}})
        if (!piece.IsDegenerate())
            pieces.push_back(piece);
}

void ListNewPieces(const std::optional<TerrainRect>& previous, const TerrainRect& current,
                   std::vector<TerrainRect>& pieces)
{
    pieces.clear();
    if (!previous || !previous->Intersects(current))
        return current.SliceMeshAgainstGrid(current.Size(), pieces);

    // one strip across the whole window, and one beside what stays
    const TerrainRect kept{glm::max(previous->Min, current.Min), glm::min(previous->Max, current.Max)};
    TerrainRect across = current, beside = kept;
    if (current.Min.y > previous->Min.y)
        across.Min.y = kept.Max.y;
    else
        across.Max.y = kept.Min.y;
    if (current.Min.x > previous->Min.x)
        beside = {{kept.Max.x, kept.Min.y}, {current.Max.x, kept.Max.y}};
    else
        beside = {{current.Min.x, kept.Min.y}, {kept.Min.x, kept.Max.y}};

    across.SliceMeshAgainstGrid(current.Size(), pieces);
    beside.SliceMeshAgainstGrid(current.Size(), pieces);
}

}
