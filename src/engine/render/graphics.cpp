#include "engine/render/graphics.h"

#include "engine/device/device.h"
#include "engine/device/graphics_mode.h"
#include "engine/device/off_screen_context.h"
#include "engine/device/window.h"
#include "engine/loop/application.h"
#include "engine/loop/frame_loop.h"
#include "engine/render/frame/camera_drawing.h"
#include "engine/render/frame/draw_place.h"
#include "engine/render/frame/kept_texture.h"
#include "engine/render/frame/lighting.h"
#include "engine/render/frame/profiling.h"
#include "engine/render/frame/temporary_textures.h"
#include "engine/render/frame/warm_up.h"
#include "engine/render/gl/context.h"
#include "engine/render/gl/surface.h"
#include "engine/render/overlay.h"
#include "engine/render/render_pipeline.h"

#include <algorithm>

namespace Lib::Engine
{

namespace
{

// What the cameras took in this frame, in the order of drawing.
class Views
{
public:
    void Cull()
    {
        ChooseCameras();
        _count = _cameras.size();
        _views.resize(std::max(_views.size(), _count));
        Culling::BeginRound();
        for (std::size_t i = 0; i < _count; ++i)
            Culling::Cull(*_cameras[i], _views[i]);
    }

    CamerasPicture Draw()
    {
        // a camera may have ended since it looked
        std::size_t left = 0;
        for (auto& view : std::span(_views).first(_count))
            if (view.Viewer)
                std::swap(_views[left++], view);

        auto views = std::span(_views).first(_count = left);
        for (; !views.empty() && !views.front().Viewer->DrawsOnScreen(); views = views.subspan(1))
            DrawIntoTexture(views.front());
        if (views.empty() && Overlays::CoverScreen())
            return {.Still = Backdrop()};
        return DrawOnScreen(views);
    }

private:
    static std::pair<bool, int> RankOf(const Camera* camera) { return {camera->DrawsOnScreen(), camera->Order}; }

    void ChooseCameras()
    {
        const bool isScreenCovered = Overlays::CoverScreen();
        _cameras.clear();
        for (auto* camera : Camera::AllEnabled())
            if (camera->DrawsOnScreen() ? !isScreenCovered : camera->TargetTexture() != nullptr)
                _cameras.insert(std::ranges::upper_bound(_cameras, RankOf(camera), {}, RankOf), camera);

        // nothing would be left of those that a later one clears away
        auto firstOnScreen = std::ranges::find_if(_cameras, &Camera::DrawsOnScreen);
        auto lastClearing = firstOnScreen;
        for (auto camera = firstOnScreen; camera != _cameras.end(); ++camera)
            if ((*camera)->Clear == CameraClear::Color)
                lastClearing = camera;
        _cameras.erase(firstOnScreen, lastClearing);
    }

    std::vector<const Camera*> _cameras;
    std::vector<CameraView> _views; // never fewer, so that their lists keep their memory
    std::size_t _count = 0;
};

Views views;

void CullFrame()
{
    RenderPipelineAsset::ActiveOrDefault().CreateFeatures();
    views.Cull();
}

void DrawFrame()
{
    const KeptDrawPlace kept;
    WarmUpForPipeline();
    Profiling::BeginFrame();
    SetLightValues();
    const auto behind = views.Draw();
    {
        const Profiling::Scope row("Overlays");
        Overlays::Draw(behind);
    }
    TemporaryTextures::EndFrame();
    Gl::Flush();
}

bool isFrameWaiting = false;

void ShowWaitingFrame()
{
    if (std::exchange(isFrameWaiting, false))
        Window::Swap();
}

// Without a graphics card, showing a frame waits for its last pixel. So that happens only when the next one is to be
// drawn, and the game's own work runs meanwhile.
void ShowFrame()
{
    ShowWaitingFrame();
    if (!IsFrameDrawn())
        return;
    DrawFrame();
    isFrameWaiting = CurrentGraphicsMode() == GraphicsMode::Window;
    if (!Device::HasSoftwareRenderer)
        ShowWaitingFrame();
}

}

void StartGraphics()
{
    if (CurrentGraphicsMode() == GraphicsMode::None)
        return;
    RequireGraphics();
    SetStepWork(StepKind::Renderers, &CullFrame);
    SetStepWork(StepKind::Drawing, &ShowFrame);

    // The driver may still compile shaders on its own thread, and would crash when the process ends under it.
    Quitting().Add(&FinishDrawing);
}

void RequireGraphics()
{
    if (Gl::IsOpen())
        return;
    const bool hasWindow = CurrentGraphicsMode() == GraphicsMode::Window;
    if (!hasWindow)
        OffScreenContext::Open();
    Gl::Open(hasWindow ? &Window::GlFunction : &OffScreenContext::GlFunction);
    Device::HasSoftwareRenderer = Gl::IsSoftware();
    Device::GraphicsName = Gl::Info().Name;
    GlobalShaderKeywords().Set("READS_TARGET", Gl::Info().ShadersReadTarget);
    DrawPlace().Install();
}

bool HasGraphics() { return Gl::IsOpen(); }

const GraphicsInfo& CurrentGraphicsInfo() { return Gl::Info(); }

void DrawFrameNow()
{
    if (!Gl::IsOpen())
        return;
    CullFrame();
    DrawFrame();
}

std::vector<Color32> TakePicture(const Camera& camera)
{
    static KeptTexture kept("Picture", 0);
    auto& picture = kept.Sized(camera.PixelWidth(), camera.PixelHeight());
    CameraView view;
    Culling::BeginRound();
    Culling::Cull(camera, view);
    SetLightValues();
    DrawAsOnScreen(view, picture);
    return picture.ReadPixels();
}

std::vector<Color32> ReadScreen()
{
    auto* screen = ScreenSurface();
    auto pixels = screen ? screen->Read() : std::vector<Color32>();
    for (auto& pixel : pixels)
        pixel.A = 255;
    return pixels;
}

void FinishDrawing()
{
    if (Gl::IsOpen())
        Gl::Finish();
}

}
