/*
 * Sets where drawing goes and which matrices shaders use. Install makes a place current and
 * publishes its matrices; Bind picks the target, else the camera's picture, else the screen, and
 * points the device at it.
 */
#include "engine/render/frame/draw_place.h"

#include "engine/base/numbers.h"
#include "engine/device/graphics_mode.h"
#include "engine/device/screen.h"
#include "engine/render/engine_values.h"
#include "engine/render/frame/kept_texture.h"
#include "engine/render/gl/context.h"
#include "engine/render/gl/surface.h"
#include "engine/render/shader_values.h"

#include <glm/matrix.hpp>

namespace Lib::Engine
{

// Tells a reference that was never set from one whose texture has ended. The first falls back to
// the next choice; the second makes Bind fail, or its drawing would land in the wrong picture.
static bool WasNeverSet(const Ref<RenderTexture>& texture) { return texture.Handle() == ObjectHandle(); }

DrawPlace& DrawPlace::Current()
{
    static DrawPlace place;
    return place;
}

void DrawPlace::Install() const
{
    Current() = *this;
    auto& globals = GlobalShaderValues();
    auto& ids = EngineValues();
    globals.SetMatrix(ids.ViewProjection, Projection * View);
    globals.SetMatrix(ids.View, View);
    globals.SetMatrix(ids.Projection, Projection);
    // The last column of the inverse view matrix is the eye's position in the world.
    globals.SetVector(ids.Eye, glm::inverse(View)[3]);
}

bool DrawPlace::Bind() const
{
    auto& texture = WasNeverSet(Target) ? Picture : Target;
    auto* surface = WasNeverSet(texture) ? ScreenSurface() : texture ? texture->OnDevice() : nullptr;
    if (!surface)
        return false;
    surface->BindForDrawing();
    Gl::SetViewport(Viewport.value_or(PixelArea{0, 0, surface->Width(), surface->Height()}));
    Gl::SetScissor(Scissor);
    return true;
}

Gl::Surface* ScreenSurface()
{
    // Rounded before the test, so a width of 0.4 counts as none.
    const int width = RoundTo<int>(Screen::Width), height = RoundTo<int>(Screen::Height);
    if (!Gl::IsOpen() || width <= 0 || height <= 0)
        return nullptr;
    if (CurrentGraphicsMode() == GraphicsMode::Window)
        return &Gl::Surface::OfWindow(width, height);

    static KeptTexture screen("Screen", 24);
    return screen.Sized(width, height).OnDevice();
}

}
