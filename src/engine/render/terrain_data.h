#pragma once

#include "engine/assets/asset.h"
#include "engine/assets/ref.h"
#include "engine/base/vectors.h"

#include <vector>

namespace Lib::Engine
{

class Texture;

// One kind of ground. The picture's alpha is its height: where layers meet, the higher one shows.
struct TerrainLayer
{
    Ref<Texture> Image;
    float TileSize = 8;

    static void Describe(TypeBuilder<TerrainLayer>& type);
};

// A height field and what covers it. Places are given as shares of its size, from the south-west corner.
class TerrainData : public Asset
{
public:
    static constexpr std::size_t MostLayers = 8;

    Vector2 Size{1, 1}; // to the east and to the north

    // Row by row from the south-west, the outer ones on the rim.
    int Columns = 2;
    int Rows = 2;
    std::vector<float> Heights{0, 0, 0, 0};

    std::vector<TerrainLayer> Layers;

    // The weights of four layers each, with a sum of 1 over all. The outer pixels lie on the rim.
    std::vector<Ref<Texture>> Splats;

    // Between the samples they are interpolated; beyond the rim they are the rim's.
    float HeightAt(Vector2 share) const;
    Vector3 NormalAt(Vector2 share) const;

    float Sample(int column, int row) const;
    Vector3 SampleNormal(int column, int row) const;

    // from one sample to the next
    Vector2 Spacing() const { return Size / Vector2(Columns - 1, Rows - 1); }

    static void Describe(TypeBuilder<TerrainData>& type);

private:
    void Check();
};

}
