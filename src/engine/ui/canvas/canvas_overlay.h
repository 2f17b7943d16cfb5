#pragma once

#include "engine/render/frame/engine_material.h"
#include "engine/render/mesh.h"
#include "engine/render/overlay.h"
#include "engine/ui/canvas/canvas_batches.h"
#include "engine/ui/canvas/placed_graphics.h"

namespace Lib::Engine
{

// Draws all canvases. Each frame it lists what there is to draw, and only when that differs from the frame before does
// it make batches and upload them. So nobody has to report a move, a fade or a new order. The same lists tell which
// parts of the screen look different.
class CanvasOverlay final : public IOverlay
{
public:
    static CanvasOverlay& Instance();

    void FindChanges(ChangedParts& changes) override;
    void DrawOverlay(const Rect& part) override;
    bool CoversScreen() const override;

private:
    void ListDraws();
    void CloseMasks(int depth);
    void MakeBatches(ChangedParts& changes);
    bool MayLookDifferent(const CanvasBatches::Batch& batch) const;
    void DrawBatch(int index, const Rect& part);

    mutable std::vector<PlacedGraphic> _graphics;
    std::vector<GraphicDraw> _draws;
    std::vector<GraphicDraw> _openMasks;
    std::vector<GraphicDraw> _batched; // what the mesh was made of
    std::vector<Rect> _areasBefore;
    std::uint64_t _lastShownChange = 0; // of any texture

    CanvasBatches _batches;
    Mesh _mesh;
    PropertyBlock _values;
    EngineMaterial _plain{"UI/Default"};
    EngineMaterial _small{"UI/Small"};
    EngineMaterial _maskShape{"UI/MaskShape"};
};

}
