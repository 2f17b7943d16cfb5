#pragma once

#include "engine/render/texture.h"

namespace Lib::Engine
{

// What shaders read from a texture that is drawn into.
enum class TextureContents
{
    Colors,
    Depth,
    Shadow, // depth that is compared while it is read
};

// A texture to draw into. It begins transparent and keeps its contents until it is released. From then on references to
// it read as none, and its camera draws nothing.
class RenderTexture final : public Texture
{
public:
    // for files, which give size and depth as members
    RenderTexture() = default;

    // The depth has 0, 16 or 24 bits; 24 come with a stencil. Other bits, or a size of 0 or above the device's limit,
    // are an ArgumentError.
    RenderTexture(std::string name, int width, int height, int depthBits, const TextureSettings& settings = {},
                  TextureContents contents = TextureContents::Colors);

    int DepthBits() const { return _depthBits; }

    // Frees its memory at once. The destructor does the same.
    void Release();

    static void Describe(TypeBuilder<RenderTexture>& type);

private:
    void Allocate(int width, int height, const TextureSettings& settings, TextureContents contents);
    void AllocateAuthored() { Allocate(Width(), Height(), Settings(), TextureContents::Colors); }

    int _depthBits = 0;
};

}
