#pragma once

#include "engine/assets/baked_asset.h"
#include "engine/assets/ref.h"
#include "engine/base/rect.h"
#include "engine/base/vectors.h"
#include "engine/render/texture.h"

namespace Lib::Engine
{

class SpritePage;

// A picture that stands for itself, as an icon: a part of a texture, or pixels of its own. Those move into a page that
// many sprites share when they are first drawn, so what shows together tends to lie together.
class Sprite : public BakedAsset
{
public:
    // Where it is drawn from.
    struct Place
    {
        Ref<Texture> Image; // none when its pixels can't be had
        Rect Coordinates;
        bool HasEmptyMiddle = false; // nothing shows between its borders
    };

    Ref<Texture> Image; // none with pixels of its own
    Rect Area;          // in pixels, from the bottom left corner; with a texture, all 0 stands for all of it
    float PixelsPerUnit = 1;

    // In units. Borders keep their size while the middle stretches; the bleed is a margin for shadow and glow, which is
    // drawn outside the rectangle.
    Vector4 Borders{0}; // left, top, right, bottom
    float Bleed = 0;

    // in units, without the bleed
    Vector2 Size() const;

    // Waits for its payload.
    Place OnTexture();

    static void Describe(TypeBuilder<Sprite>& type);

private:
    Decoder PayloadDecoder() const override;
    void TakePayload(std::any decoded) override;
    void DropPayload() override { _pixels = std::vector<Color32>(); }

    Rect PixelRect() const;
    bool IsMiddleEmpty(int width, int height) const;

    std::vector<Color32> _pixels; // until they are on a page
    std::shared_ptr<SpritePage> _page;
    Place _place;
};

}
