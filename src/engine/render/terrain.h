#pragma once

#include "engine/render/renderer.h"
#include "engine/render/terrain_chunk.h"
#include "engine/render/terrain_data.h"

namespace Lib::Engine
{

// Draws a height field with its south-west corner at the node; it is neither turned nor scaled. Chunks are built when
// they are first seen.
//
// Without a material it uses the shader "Ground". Any material finds the layers in the property block: "_Layer0" to
// "_Layer7", "_TileSizes", "_Splat0", "_Splat1", "_HasSplat" and "_SplatPlace".
class Terrain final : public Renderer
{
public:
    // Its heights are read once: to show others, set other data.
    Ref<TerrainData> Data;

    bool DrawsHeights = true;

    // Up to 30, slopes use every sample; above, every second.
    float PixelError = 5;

    Terrain() { CastsShadows = false; }

    // Above the node. Needs no device.
    float HeightAt(const Vector3& worldPoint) const;

    // For who would rather wait now than when they are first seen.
    void BuildAllChunks();

    Bounds WorldBounds() const override;

    static void Describe(TypeBuilder<Terrain>& type);

private:
    struct Chunk
    {
        TerrainChunk Place;
        Bounds LocalBounds;
        std::unique_ptr<Mesh> Shape = {};
    };

    bool IsReady() override;
    void AddPieces(IRendererPieces& pieces) override;

    void CutIntoChunks() const;
    Mesh& ShapeOf(Chunk& chunk) const;
    void PutLayersIntoBlock();

    std::unique_ptr<Material> _defaultMaterial;
    Ref<TerrainData> _dataInBlock;

    // made from the data when they are asked for
    mutable Ref<TerrainData> _dataInChunks;
    mutable int _step = 0;
    mutable std::vector<Chunk> _chunks;
    mutable Bounds _localBounds;
};

}
