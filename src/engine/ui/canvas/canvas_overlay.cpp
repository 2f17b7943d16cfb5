#include "engine/ui/canvas/canvas_overlay.h"

#include "engine/base/rect_math.h"
#include "engine/device/screen.h"
#include "engine/render/draw_now.h"
#include "engine/render/engine_values.h"
#include "engine/render/gl/surface.h"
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

bool IsReleased(const Ref<Texture>& image) { return !image && image != Ref<Texture>(); }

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

void CanvasOverlay::FindChanges(ChangedParts& changes)
{
    // one mesh may empty a texture that those before it draw from
    const auto outdated = Graphic::OutdatedMeshNumber();
    ListDraws();
    if (Graphic::OutdatedMeshNumber() != outdated)
        ListDraws();

    if (_draws != _batched)
        MakeBatches(changes);
    for (auto& batch : _batches.Batches())
        if (MayLookDifferent(batch))
            changes.Add(batch.Bounds);
    _lastShownChange = Gl::Surface::LastChangeNumber();

    CurrentCanvasStatistics().Draws = static_cast<int>(_batches.Batches().size());
    CurrentCanvasStatistics().FilledScreens = _batches.FilledPixels() / (Screen::Width * Screen::Height);
}

void CanvasOverlay::MakeBatches(ChangedParts& changes)
{
    _areasBefore.reserve(_batched.capacity()); // in leaps, not for each graphic more
    _areasBefore.assign(_batches.Areas().begin(), _batches.Areas().end());
    _batches.Build(_draws);
    _mesh.SetData(_batches.Data());

    // Where all that is drawn is the same, in the same order, so is the picture.
    const bool isComparable = _draws.size() == _batched.size();
    if (!isComparable)
        changes.AddScreen();
    for (std::size_t i = 0; isComparable && i < _draws.size(); ++i)
    {
        if (_draws[i] == _batched[i])
            continue;
        changes.Add(_areasBefore[i]);
        changes.Add(_batches.Areas()[i]);
    }
    std::swap(_batched, _draws);
}

// Though its mesh is the same: nobody tells of a new value in a material, nor of a texture that is released.
bool CanvasOverlay::MayLookDifferent(const CanvasBatches::Batch& batch) const
{
    auto& image = batch.Shared.Image;
    auto* pixels = image ? image->OnDevice() : nullptr;
    return batch.Shared.Surface || IsReleased(image) || (pixels && pixels->ChangeNumber() > _lastShownChange);
}

void CanvasOverlay::DrawOverlay(const Rect& part)
{
    for (int i = 0; i < std::ssize(_batches.Batches()); ++i)
        DrawBatch(i, part);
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

void CanvasOverlay::DrawBatch(int index, const Rect& part)
{
    auto& batch = _batches.Batches()[index];
    auto& [image, own, depth, step, level] = batch.Shared;
    // a released texture would be drawn white
    if (IsReleased(image) || !AreOverlapping(batch.Bounds, part))
        return;
    auto& plain = level == CanvasBatches::LevelOfEachPixel ? _small.Get() : _plain.Get();
    auto& material = step != MaskStep::None ? _maskShape.Get() : own ? *own : plain;

    DrawNow::SetScissor(ChangedParts::AreaOf(OverlapOf(batch.Clip, part)));
    _values.SetTexture(EngineValues().MainTexture, image);
    static const int levelId = ShaderPropertyId("Level");
    _values.SetFloat(levelId, static_cast<float>(level));
    DrawNow::Draw(
        {.Shape = _mesh, .Surface = material, .SubMesh = index, .Block = &_values, .State = StencilOf(batch.Shared)});
}

}
