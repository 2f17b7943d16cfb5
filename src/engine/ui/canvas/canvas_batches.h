#pragma once

#include "engine/base/rect.h"
#include "engine/render/material.h"
#include "engine/render/mesh_data.h"
#include "engine/ui/canvas/mesh_builder.h"

#include <span>
#include <vector>

// Joins the meshes of a frame's graphics into one, with as few draw calls as keep the picture.
//
// - A part of a mesh joins an earlier batch of its texture, material and mask when nothing between them overlaps it.
//   In the end whole batches join later ones in the same way.
// - Rectangular clips are scissors. A part may join a batch with another one, if that cuts it in the same way.
// - A Mask raises the stencil where its shape is, and lowers it again after all that it clips.

namespace Lib::Engine
{

enum class MaskStep
{
    None, // draws colours
    Open,
    Close
};

// All that decides how a graphic looks in one frame: an equal list is an equal picture.
struct GraphicDraw
{
    const MeshBuilder* Shape = nullptr;
    std::uint64_t MeshNumber = 0;
    Ref<Material> Surface;
    Vector2 Pivot, Right, Up; // in pixels
    Color32 Tint;
    Rect Clip;
    int MaskDepth = 0;
    MaskStep Step = MaskStep::None;
    bool SnapsToPixels = true;

    bool operator==(const GraphicDraw&) const = default;
};

class CanvasBatches
{
public:
    // with room for a full screen, so that no text that appears in a fight makes it grow
    CanvasBatches();

    static constexpr int LevelOfEachPixel = -1;

    // What one draw call shares.
    struct State
    {
        Ref<Texture> Image;
        Ref<Material> Surface;
        int MaskDepth = 0;
        MaskStep Step = MaskStep::None;
        int Level = 0; // of the texture's mip levels, or `LevelOfEachPixel`

        bool operator==(const State&) const = default;
    };

    struct Batch
    {
        State Shared;
        Rect Clip;   // whole pixels
        Rect Bounds; // of all its pieces
        int LastPiece = -1;
        int IndexCount = 0;
    };

    // Allocates nothing while the frame doesn't grow.
    void Build(std::span<const GraphicDraw> draws);

    // Each is the sub-mesh of its index.
    std::span<const Batch> Batches() const { return _batches; }
    const MeshData& Data() const { return _data; }

    // What each of the list fills, within its clip; empty for none.
    std::span<const Rect> Areas() const { return _areas; }

    float FilledPixels() const { return _filledPixels; }

private:
    // A part of a graphic's mesh.
    struct Piece
    {
        std::span<const int> Indices;
        int FirstVertex;
        Rect Bounds; // before the clip
        Rect Seen;
        int BatchIndex = 0;
        int PieceBefore = -1; // of the same batch
    };

    void AddVertices(const GraphicDraw& draw);
    void AddPiece(const GraphicDraw& draw, const MeshBuilder::Part& part, int firstVertex);
    int FindBatch(const State& state, const Piece& piece) const;
    bool Overlaps(const Batch& batch, const Rect& area) const;
    void JoinBatches();
    bool TryJoin(Batch& earlier, Batch& later);
    void WriteIndices();

    MeshData _data;
    std::vector<Batch> _batches;
    std::vector<Piece> _pieces;
    std::vector<Rect> _areas;
    float _filledPixels = 0;
};

}
