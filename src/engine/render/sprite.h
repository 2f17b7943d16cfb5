#pragma once

#include "engine/assets/asset.h"
#include "engine/assets/ref.h"
#include "engine/base/rect.h"
#include "engine/render/texture.h"

namespace Lib::Engine
{

// A part of a texture that stands for itself, as an icon.
class Sprite : public Asset
{
public:
    Ref<Texture> Image;
    Rect Area; // in pixels of the texture, from its bottom left corner

    static void Describe(TypeBuilder<Sprite>& type);
};

}
