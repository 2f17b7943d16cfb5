#pragma once

#include "engine/render/render_texture.h"

#include <optional>

namespace Lib::Engine
{

// A texture of the pipeline's own, which stays from frame to frame while its size does.
class KeptTexture
{
public:
    KeptTexture(const char* name, int depthBits, TextureContents contents = TextureContents::Colors)
        : _name(name),
          _depthBits(depthBits),
          _contents(contents)
    {}

    RenderTexture& Sized(int width, int height)
    {
        if (!_texture || _texture->Width() != width || _texture->Height() != height)
            _texture.emplace(_name, width, height, _depthBits, TextureSettings(), _contents);
        return *_texture;
    }

    // none, and no memory kept, when it isn't wanted
    RenderTexture* SizedIf(bool isWanted, int width, int height)
    {
        if (isWanted)
            return &Sized(width, height);
        _texture.reset();
        return nullptr;
    }

private:
    const char* _name;
    int _depthBits;
    TextureContents _contents;
    std::optional<RenderTexture> _texture;
};

}
