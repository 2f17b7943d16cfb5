#pragma once

#include "engine/assets/ref.h"
#include "engine/base/vectors.h"
#include "engine/render/render_texture.h"

#include <optional>

namespace Lib::Engine
{

// Where DrawNow draws, and how it looks at the world.
struct DrawPlace
{
    Ref<RenderTexture> Target;
    Ref<RenderTexture> Picture; // of the camera that draws now; it stands for "no target"
    std::optional<PixelArea> Viewport;
    std::optional<PixelArea> Scissor;
    Matrix4 View{1};
    Matrix4 Projection{1};

    static DrawPlace& Current();

    // Makes it the current one, with its matrices as global values.
    void Install() const;

    // The device draws here from now on. False when there is nothing to draw into, as after the target's end.
    bool Bind() const;
};

// Puts the current place back at the end of a block.
class KeptDrawPlace
{
public:
    KeptDrawPlace() : _place(DrawPlace::Current()) {}
    KeptDrawPlace(const KeptDrawPlace&) = delete;
    KeptDrawPlace& operator=(const KeptDrawPlace&) = delete;
    ~KeptDrawPlace() { _place.Install(); }

private:
    DrawPlace _place;
};

// The window's picture, or the texture that stands for it off-screen. None without a device or a size.
Gl::Surface* ScreenSurface();

}
