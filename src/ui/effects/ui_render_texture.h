#pragma once

#include "engine/render/render_texture.h"
#include "engine/ui/graphics/raw_image.h"

#include <memory>

namespace Lib::Engine::UI
{

// A texture for a camera to draw into, with one pixel for each that a raw image covers.
class UiRenderTexture
{
public:
    explicit UiRenderTexture(Ref<RawImage> image) : _image(image) {}

    // Gives the present texture. True when that is a new one, because the image has another size.
    bool EnsureRT(Ref<RenderTexture>& rt);

    void Dispose() { _rt.reset(); }

private:
    Ref<RawImage> _image;
    std::unique_ptr<RenderTexture> _rt;
};

}
