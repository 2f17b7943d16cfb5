#pragma once

#include "engine/base/vectors.h"

#include <optional>
#include <vector>

namespace App::Client::Battle::Graphics::TerrainRT
{

using Pixel = glm::ivec2;

// Pixels of the ground, counted from the world's origin. Max is the first one outside.
struct TerrainRect
{
    Pixel Min{0, 0};
    Pixel Max{0, 0};

    Pixel Size() const { return Max - Min; }
    bool IsDegenerate() const { return Min.x == Max.x || Min.y == Max.y; }
    // touching counts
    bool Intersects(const TerrainRect& other) const;

    // Where it lies in a texture that repeats over the world. It must cross no rim of that.
    TerrainRect PlaceOnGrid(Pixel textureSize) const;
    // Appends its parts between those rims, at most four. It must be no larger than the texture.
    void SliceMeshAgainstGrid(Pixel textureSize, std::vector<TerrainRect>& pieces) const;

    bool operator==(const TerrainRect&) const = default;
};

// What a window of the texture's size lacks after it has moved: at most eight pieces, none of them empty or across a
// rim. Without a previous one it lacks all.
void ListNewPieces(const std::optional<TerrainRect>& previous, const TerrainRect& current,
                   std::vector<TerrainRect>& pieces);

}
