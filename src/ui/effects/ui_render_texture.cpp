/*
 * Keeps a render texture at the size in pixels that a raw image covers on screen.
 */
#include "ui/effects/ui_render_texture.h"

#include "engine/base/numbers.h"
#include "ui/effects/rect_transform_extension.h"

namespace Lib::Engine::UI
{

bool UiRenderTexture::EnsureRT(Ref<RenderTexture>& rt)
{
    // Set before any return, so on false the caller still has the present texture, or null if none
    // was made. Sizes are cut to whole pixels; an empty area keeps the old texture.
    rt = _rt.get();
    if (!_image)
        return false;
    const auto area = RectTransformExtension::GetScreenSpaceRect(RectOf(*_image));
    const int width = TruncTo<int>(area.Width), height = TruncTo<int>(area.Height);
    if (width <= 0 || height <= 0 || (_rt && _rt->Width() == width && _rt->Height() == height))
        return false;

    _rt.reset();
    _rt = std::make_unique<RenderTexture>(_image->Name(), width, height, 24);
    rt = _rt.get();
    _image->SetTexture(rt);
    return true;
}

}
