/*
 * Draws what cameras see, either into a camera's own texture or through a shared pipeline to the
 * screen. The pipeline sizes its textures, then for each view gathers a draw list, clears, draws
 * opaques, ground, blobs and transparents with the feature passes between them, and finishes with
 * edge filter and copy. Cameras on the screen share one picture, so a later one draws over the
 * earlier. When a lone simple view has still renderers, only the changed area is drawn anew. The
 * pipeline's fields hold this frame's choices, so its steps depend on their order.
 */
#include "engine/render/frame/camera_drawing.h"

#include "engine/base/numbers.h"
#include "engine/render/draw_now.h"
#include "engine/render/engine_values.h"
#include "engine/render/frame/blobs.h"
#include "engine/render/frame/changed_area.h"
#include "engine/render/frame/draw_list.h"
#include "engine/render/frame/draw_place.h"
#include "engine/render/frame/engine_material.h"
#include "engine/render/frame/kept_texture.h"
#include "engine/render/frame/lighting.h"
#include "engine/render/frame/profiling.h"
#include "engine/render/gl/surface.h"
#include "engine/render/render_pipeline.h"

namespace Lib::Engine
{

namespace
{

constexpr int SamplesOfTextures = 4;

// Makes a texture the camera's picture, with its samples, and clears what the camera clears. It draws there only in the
// area, if there is one.
void BeginPicture(const Camera& camera, RenderTexture& picture, int samples, bool clearsColors,
                  const std::optional<PixelArea>& area = {})
{
    // Starts from a new place, so no target, viewport or scissor of earlier drawing carries over.
    DrawPlace place;
    place.Picture = &picture;
    place.View = camera.ViewMatrix();
    place.Projection = camera.ProjectionMatrix();
    place.Install();

    const Vector2 size(picture.Width(), picture.Height());
    // For 1920 by 1080 this is (1920, 1080, 1.00052, 1.00093).
    GlobalShaderValues().SetVector(EngineValues().ScaledScreen, {size, 1.f + 1.f / size});

    const Profiling::Scope row("Clear");
    picture.OnDevice()->BeginSamples(samples);
    // With several samples the drawing goes to them and not to the texture, so colours that are to
    // stay must be brought over first. With one sample they are already in place.
    if (!clearsColors && samples > 1)
        DrawNow::Blit(&picture, nullptr); // from the texture into its samples

    auto& color = camera.Background;
    // The depth is cleared everywhere, before the scissor is set; the colours only inside the
    // area. The scissor also has to wait for the blit above, which resets it.
    DrawNow::Clear(true, false);
    DrawPlace::Current().Scissor = area;
    // The colour is multiplied by its alpha: a red of 1 with an alpha of 0.5 is cleared to 0.5.
    if (clearsColors)
        DrawNow::Clear(false, true, {color.R * color.A, color.G * color.A, color.B * color.A, color.A});
}

void DrawOpaques(DrawList& list)
{
    {
        const Profiling::Scope row("Opaque");
        // The queue ranges here and in DrawTransparents meet at Ground without overlapping, so no
        // renderer's queue is drawn twice.
        list.Draw({.LastQueue = RenderQueue::Ground - 1});
    }
    const Profiling::Scope row("Ground");
    list.Draw({.FirstQueue = RenderQueue::Ground, .LastQueue = RenderQueue::Ground});
}

void DrawTransparents(DrawList& list, const CameraView& view)
{
    // The blobs lie on the ground, so they follow it, and go under whatever is transparent.
    DrawBlobs(view);
    const Profiling::Scope row("Transparent");
    // Blending depends on what is already there, hence the order from far to near.
    list.Draw({.FirstQueue = RenderQueue::Ground + 1, .Sorting = RendererSorting::FarToNear});
}

void ResolveSamples(RenderTexture& picture, bool keepsDepth)
{
    const Profiling::Scope row("Samples");
    picture.OnDevice()->EndSamples(keepsDepth);
}

// The textures of the active pipeline, and the steps that use them.
class ScreenPipeline
{
public:
    CamerasPicture Draw(std::span<const CameraView> views, Gl::Surface& screen)
    {
        _screen = &screen;
        // Decided before the textures are sized, since the stretched one exists only in this case.
        _keepsStill = KeepsStill(views);
        SizeTextures();
        for (auto& view : views)
            DrawCamera(view, &view == &views.front(), &view == &views.back());
        // The textures are this picture's own, so the global names are emptied once the last
        // camera is done.
        ShowTextures(nullptr, nullptr, nullptr);
        // The caller gets the picture if it has not been copied to the screen yet, otherwise
        // nothing.
        if (!_keepsStill)
            return {.Unshown = IsShownLater() ? _picture : nullptr};
        // _changed has a value here, because FindChanges fills it whenever _keepsStill is set.
        const auto changed = ChangedOnScreen();
        return {.Still = Backdrop{_stretched->OnDevice(), Rect(float(changed.X), float(changed.Y), float(changed.Width),
                                                               float(changed.Height))}};
    }

    // The next picture is another one's.
    void ForgetStill() { _changes.Forget(); }

private:
    static RenderPipelineAsset& Settings() { return RenderPipelineAsset::ActiveOrDefault(); }

    static void ShowTextures(Texture* colors, Texture* depth, Texture* opaque)
    {
        GlobalShaderValues().SetTexture(EngineValues().ColorTexture, colors);
        GlobalShaderValues().SetTexture(EngineValues().DepthTexture, depth);
        GlobalShaderValues().SetTexture(EngineValues().OpaqueTexture, opaque);
    }

    void SizeTextures()
    {
        auto& settings = Settings();
        // Both sides are scaled by reference to the screen's height, so they follow the same rule.
        const int width = settings.Scaled(_screen->Width(), _screen->Height());
        const int height = settings.Scaled(_screen->Height(), _screen->Height());
        _picture = &_keptPicture.Sized(width, height);
        _filtered = _keptFiltered.SizedIf(settings.HasEdgeFilter, width, height);
        _depth = _keptDepth.SizedIf(settings.HasDepthTexture, width, height);
        _opaque = _keptOpaque.SizedIf(settings.HasOpaqueTexture, width, height);
        _stretched = _keptStretched.SizedIf(_keepsStill, _screen->Width(), _screen->Height());
        const std::tuple form(_screen->Width(), _screen->Height(), settings.HasEdgeFilter);
        // Stores the new form and compares the old one in a single step. After another screen size
        // or a switched edge filter the kept pixels no longer fit, so everything counts as
        // changed.
        if (std::exchange(_form, form) != form)
            _changes.Forget();
        ShadowsInUse::DropUnwantedMap();
    }

    void DrawCamera(const CameraView& view, bool isFirst, bool isLast)
    {
        auto& camera = *view.Viewer;
        const RenderingData data{camera, _picture->Width(), _picture->Height(), _list};
        // Has to come before FindChanges, which reads the list.
        _list.Gather(camera, view.Room, view.Seen);
        // A local object, so the shadows stay in use until this camera is finished.
        const ShadowsInUse shadows(view);
        // Has to come before BeginPicture, which takes the changed area as its scissor.
        FindChanges(view);
        // The first camera clears the colours even when it is set to DepthOnly, as the picture
        // still holds the last frame.
        BeginPicture(camera, *_picture, Settings().Samples, isFirst || camera.Clear == CameraClear::Color, _changed);

        ShowTextures(_picture, _depth, _opaque);
        _passes.Clear();
        Settings().AskFeatures(_passes, data);

        _passes.RunBefore(RenderPassEvent::AfterOpaques, data);
        DrawOpaques(_list);
        // Taken between opaques and transparents, so that later passes and transparent surfaces
        // can read what lies behind them.
        CopyOpaques();
        _passes.RunBefore(RenderPassEvent::AfterTransparents, data);
        DrawTransparents(_list, view);
        // Passes after this point work on the resolved picture. Its depth is kept only if there
        // are passes.
        ResolveSamples(*_picture, !_passes.IsEmpty());
        _passes.RunBefore(RenderPassEvent::AfterPostProcessing, data);
        Finish(data, isLast);
    }

    // Only where nothing but the pieces themselves decides what a pixel shows.
    static bool KeepsStill(std::span<const CameraView> views)
    {
        auto& settings = Settings();
        // A second camera, shadows or a feature could alter pixels away from the piece that moved.
        // Without a still renderer in view there is nothing worth keeping.
        return views.size() == 1 && !views[0].Shadows && settings.RendererFeatures.empty() && settings.Samples == 1 &&
               std::ranges::any_of(views[0].Seen, [](auto& renderer) { return renderer && renderer->IsStill; });
    }

    void FindChanges(const CameraView& view)
    {
        // Stays empty in a frame that keeps nothing, which means no scissor. Forgetting then makes
        // sure that a later frame isn't compared with one from before the gap.
        _changed.reset();
        if (_keepsStill)
            _changed = _changes.Next(view, _list, _picture->Width(), _picture->Height());
        else
            _changes.Forget();
    }

    // the same on the screen, with the pixels that a stretched edge mixes
    PixelArea ChangedOnScreen() const
    {
        // The area grows by a picture pixel on each side and is rounded outwards. With a picture
        // of 960 and a screen of 1920, an area from 10 with a width of 20 becomes 18 to 62, a
        // width of 44.
        const Vector2 growth =
            Vector2(_screen->Width(), _screen->Height()) / Vector2(_picture->Width(), _picture->Height());
        const auto first = glm::floor(Vector2(_changed->X - 1, _changed->Y - 1) * growth);
        const auto end =
            glm::ceil(Vector2(_changed->X + _changed->Width + 1, _changed->Y + _changed->Height + 1) * growth);
        return {TruncTo<int>(first.x), TruncTo<int>(first.y), TruncTo<int>(end.x - first.x),
                TruncTo<int>(end.y - first.y)};
    }

    void CopyOpaques()
    {
        // Copies are needed because a texture can't be read reliably while it is being drawn into.
        if (!_depth && !_opaque)
            return;
        const Profiling::Scope row("Depth and opaque textures");
        if (_depth)
            _picture->OnDevice()->CopyDepthTo(*_depth->OnDevice());
        if (_opaque)
            _picture->OnDevice()->CopyColorsTo(*_opaque->OnDevice());
    }

    // Nothing but the edge filter need stand between the two.
    bool FitsScreen() const
    {
        // The surface is compared too: a texture that stands in for the screen may have the same
        // size, but nobody shows the picture on it later.
        return _picture->Width() == _screen->Width() && _picture->Height() == _screen->Height() &&
               _screen == ScreenSurface() && !_keepsStill;
    }

    // Showing it waits for its last pixel. So the overlays are drawn into it first, where they find the same size.
    bool IsShownLater() const { return FitsScreen() && !_filtered; }

    // The edge filter, the last passes, and the way to the screen or to the next camera.
    void Finish(const RenderingData& data, bool isLast)
    {
        // The short way: with no passes and nothing to stretch, the filter draws straight to the
        // screen and saves a copy.
        if (_filtered && isLast && FitsScreen() && _passes.IsEmpty())
            return FilterEdges(nullptr);

        if (_filtered)
            FilterEdges(_filtered);
        auto& result = _filtered ? *_filtered : *_picture;
        // From here on passes find the filtered picture, if there is one, under the colour
        // texture's name.
        ShowTextures(&result, _depth, _opaque);
        _passes.RunRest(data);

        // A kept picture updates only its changed part of the stretched texture. Otherwise the
        // last camera's result goes to the screen, unless it is shown later. A filtered result of
        // an earlier camera goes back into the picture, where the next camera draws on; an
        // unfiltered one is already there.
        const Profiling::Scope row("To the screen");
        if (_keepsStill)
            result.OnDevice()->CopyColorsTo(*_stretched->OnDevice(), ChangedOnScreen());
        else if ((isLast && !IsShownLater()) || _filtered)
            result.OnDevice()->CopyColorsTo(isLast ? *_screen : *_picture->OnDevice());
    }

    // The target, or without one the screen, is the camera's picture from here on.
    void FilterEdges(RenderTexture* target)
    {
        const Profiling::Scope row("Edge filter");
        DrawPlace::Current().Picture = target;
        _filterValues.SetTexture(EngineValues().MainTexture, _picture);
        // Resets viewport and scissor, so the scissor must be set after it.
        DrawNow::SetActiveTarget(nullptr);
        DrawNow::SetScissor(_changed);
        DrawNow::Draw({.Shape = DrawNow::FullscreenTriangle(), .Surface = _edgeFilter.Get(), .Block = &_filterValues});
    }

    KeptTexture _keptPicture{"_CameraColorTexture", 24};
    KeptTexture _keptFiltered{"_CameraColorTexture", 0};
    KeptTexture _keptDepth{"_CameraDepthTexture", 24, TextureContents::Depth};
    KeptTexture _keptOpaque{"_CameraOpaqueTexture", 0};
    KeptTexture _keptStretched{"Stretched", 0};
    EngineMaterial _edgeFilter{"Hidden/EdgeFilter"};
    PropertyBlock _filterValues;
    ChangedArea _changes;
    DrawList _list;
    RenderPassQueue _passes;

    // in this frame; the last four only where they are wanted
    Gl::Surface* _screen = nullptr;
    RenderTexture* _picture = nullptr;
    RenderTexture* _filtered = nullptr;
    RenderTexture* _depth = nullptr;
    RenderTexture* _opaque = nullptr;
    RenderTexture* _stretched = nullptr;

    std::tuple<int, int, bool> _form;  // of the textures that keep what is still
    bool _keepsStill = false;          // all but what moves stays from the last frame
    std::optional<PixelArea> _changed; // what is drawn then; else everything
};

ScreenPipeline& Pipeline()
{
    // One pipeline for all callers, made at the first use, so its textures and kept pixels last
    // from frame to frame.
    static ScreenPipeline pipeline;
    return pipeline;
}

}

void DrawIntoTexture(const CameraView& view)
{
    auto& camera = *view.Viewer;
    auto* picture = camera.TargetTexture().Get();
    // Nothing is drawn when the texture has been released or has no surface.
    if (!picture || !picture->OnDevice())
        return;

    static DrawList list;
    const KeptDrawPlace kept;
    // A camera that clears only depth keeps what its texture showed before.
    BeginPicture(camera, *picture, SamplesOfTextures, camera.Clear == CameraClear::Color);
    list.Gather(camera, view.Room, view.Seen);
    DrawOpaques(list);
    DrawTransparents(list, view);
    // No passes follow, so the depth isn't needed any more.
    ResolveSamples(*picture, false);
}

CamerasPicture DrawOnScreen(std::span<const CameraView> views)
{
    const KeptDrawPlace kept;
    if (views.empty())
    {
        // Without cameras the screen turns black instead of keeping old contents.
        DrawPlace().Install();
        DrawNow::Clear(true, true, Color::Black());
    }
    else if (auto* screen = ScreenSurface())
    {
        return Pipeline().Draw(views, *screen);
    }
    return {};
}

void DrawAsOnScreen(const CameraView& view, RenderTexture& screen)
{
    const KeptDrawPlace kept;
    // A kept picture is still in the stretched texture and must be copied. In the other case Draw
    // has already copied its result, as this surface is not the screen's.
    if (auto backdrop = Pipeline().Draw({&view, 1}, *screen.OnDevice()).Still)
        backdrop->Picture->CopyColorsTo(*screen.OnDevice());
    // The kept pixels now belong to this view, so the next frame on the screen has to start
    // afresh.
    Pipeline().ForgetStill();
}

}
