#include "engine/ui/canvas/canvas_overlay.h"

#include "engine/base/numbers.h"
#include "engine/base/rect_math.h"
#include "engine/device/screen.h"
#include "engine/render/draw_now.h"
#include "engine/render/engine_values.h"
#include "engine/ui/canvas/canvas_statistics.h"
#include "engine/ui/canvas/graphic.h"

#include <algorithm>

namespace Lib::Engine
{

namespace
{

// None for what can't be seen. Only what can has its mesh built.
std::optional<GraphicDraw> DrawOf(const PlacedGraphic& placed)
{
    auto& graphic = *placed.Shown;
    auto& toWorld = graphic.GetTransform().ToWorld();
    auto tint = graphic.FadeColor();
    tint.A *= placed.Alpha;
    const bool isClear = !(tint.A > 0 && graphic.GetColor().A > 0);
    if ((isClear && !placed.IsMask) || !AreOverlapping(RectAround(graphic.Reach(), toWorld), placed.Clip))
        return {};

    return GraphicDraw{.Shape = &graphic.CurrentMesh(),
                       .MeshNumber = graphic.MeshNumber(),
                       .Surface = graphic.GetMaterial(),
                       .Pivot = toWorld[3],
                       .Right = toWorld[0],
                       .Up = toWorld[1],
                       .Tint = isClear ? Color32() : Color32::From(tint),
                       .Clip = placed.Clip,
                       .MaskDepth = placed.MaskDepth,
                       .SnapsToPixels = placed.SnapsToPixels};
}

// The stencil counts the masks that a pixel lies in.
StateOverride StencilOf(const CanvasBatches::State& state)
{
    auto where = [](int depth, StencilOperation operation) {
        return StencilState{static_cast<std::uint8_t>(depth), CompareFunction::Equal, operation};
    };
    switch (state.Step)
    {
    case MaskStep::Open:
        return {.Stencil = where(state.MaskDepth, StencilOperation::Increment)};
    case MaskStep::Close:
        return {.Stencil = where(state.MaskDepth + 1, StencilOperation::Decrement)};
    case MaskStep::None:
        break;
    }
    // outside all masks it is 0, and the test would only take time
    return state.MaskDepth > 0 ? StateOverride{.Stencil = where(state.MaskDepth, StencilOperation::Keep)}
                               : StateOverride{};
}

}

CanvasOverlay& CanvasOverlay::Instance()
{
    static auto& overlay = *new CanvasOverlay;
    return overlay;
}

bool CanvasOverlay::CoversScreen() const
{
    ListGraphics(_graphics);
    return std::ranges::any_of(_graphics, &PlacedGraphic::CoversScreen);
}

void CanvasOverlay::DrawOverlay()
{
    // one mesh may empty a texture that those before it draw from
    const auto outdated = Graphic::OutdatedMeshNumber();
    ListDraws();
    if (Graphic::OutdatedMeshNumber() != outdated)
        ListDraws();

    if (_draws != _batched)
    {
        _batches.Build(_draws);
        _mesh.SetData(_batches.Data());
        std::swap(_batched, _draws);
    }

    const int count = static_cast<int>(_batches.Batches().size());
    for (int i = 0; i < count; ++i)
        DrawBatch(i);
    DrawNow::SetScissor({});

    CurrentCanvasStatistics().Draws = count;
    CurrentCanvasStatistics().FilledScreens = _batches.FilledPixels() / (Screen::Width * Screen::Height);
}

void CanvasOverlay::ListDraws()
{
    ListGraphics(_graphics);
    auto first = _graphics.begin();
    for (auto placed = first; placed != _graphics.end(); ++placed)
        if (placed->CoversScreen())
            first = placed;

    _draws.clear();
    for (auto& placed : std::span(first, _graphics.end()))
    {
        CloseMasks(placed.MaskDepth);
        // below a mask that is out of sight
        if (placed.MaskDepth > std::ssize(_openMasks))
            continue;
        auto draw = placed.Alpha > 0 ? DrawOf(placed) : std::nullopt;
        if (!draw)
            continue;

        if (!placed.IsHidden && draw->Tint.A > 0)
            _draws.push_back(*draw);
        if (placed.IsMask)
        {
            draw->Step = MaskStep::Open;
            draw->Surface = nullptr;
            _draws.push_back(_openMasks.emplace_back(*draw));
        }
    }
    CloseMasks(0);
}

void CanvasOverlay::CloseMasks(int depth)
{
    for (; std::ssize(_openMasks) > depth; _openMasks.pop_back())
        _draws.emplace_back(_openMasks.back()).Step = MaskStep::Close;
}

void CanvasOverlay::DrawBatch(int index)
{
    auto& batch = _batches.Batches()[index];
    auto& [image, own, depth, step, level] = batch.Shared;
    // a released texture would be drawn white
    if (!image && image != Ref<Texture>())
        return;
    auto& plain = level == CanvasBatches::LevelOfEachPixel ? _small.Get() : _plain.Get();
    auto& material = step != MaskStep::None ? _maskShape.Get() : own ? *own : plain;

    auto& clip = batch.Clip;
    DrawNow::SetScissor(
        PixelArea{TruncTo<int>(clip.X), TruncTo<int>(clip.Y), TruncTo<int>(clip.Width), TruncTo<int>(clip.Height)});
    _values.SetTexture(EngineValues().MainTexture, image);
    static const int levelId = ShaderPropertyId("Level");
    _values.SetFloat(levelId, static_cast<float>(level));
    DrawNow::Draw(
        {.Shape = _mesh, .Surface = material, .SubMesh = index, .Block = &_values, .State = StencilOf(batch.Shared)});
}

}
