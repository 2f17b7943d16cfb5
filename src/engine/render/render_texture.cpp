#include "engine/render/render_texture.h"

#include "engine/base/error.h"
#include "engine/base/format.h"
#include "engine/describe/type_builder.h"
#include "engine/render/gl/context.h"
#include "engine/render/gl/surface.h"

namespace Lib::Engine
{

RenderTexture::RenderTexture(std::string name, int width, int height, int depthBits, const TextureSettings& settings,
                             TextureContents contents)
    : _depthBits(depthBits)
{
    SetName(std::move(name));
    Allocate(width, height, settings, contents);
}

void RenderTexture::Allocate(int width, int height, const TextureSettings& settings, TextureContents contents)
{
    RequireSize(width, height);
    if (_depthBits != 0 && _depthBits != 16 && _depthBits != 24)
        throw ArgumentError(Format("A depth has 0, 16 or 24 bits, not {0}.", _depthBits), "depthBits");
    if (!Gl::IsOpen())
        return Replace(width, height, settings, nullptr);

    auto surface = std::make_unique<Gl::Surface>(Gl::SurfaceForm{width, height, settings, _depthBits, contents});
    surface->BindForDrawing();
    Gl::SetScissor({});
    Gl::Clear(true, true, {});
    Replace(width, height, settings, std::move(surface));
}

void RenderTexture::Release()
{
    Replace(Width(), Height(), Settings(), nullptr);
    Expire();
}

void RenderTexture::Describe(TypeBuilder<RenderTexture>& type)
{
    type.Define<Texture>({FIELD(_depthBits, .Json = "DepthBits")});
    type.AfterLoad<&RenderTexture::AllocateAuthored>();
}

}
