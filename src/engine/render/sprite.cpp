/*
 * Finds where a sprite's pixels lie on a texture, as shares of its sides. With an Image that is
 * worked out at each call. Without one, the first OnTexture waits for the payload, moves the
 * pixels onto a shared page and keeps the place for later calls; _page then holds a share in that
 * page, which keeps it alive.
 */
#include "engine/render/sprite.h"

#include "engine/base/numbers.h"
#include "engine/base/rect_math.h"
#include "engine/describe/type_builder.h"
#include "engine/render/sprite_page.h"
#include "engine/render/texture_payload.h"

namespace Lib::Engine
{

static Rect CoordinatesIn(const Texture& texture, const Rect& pixels)
{
    const Vector2 size(texture.Width(), texture.Height());
    return RectBetween(MinOf(pixels) / size, MaxOf(pixels) / size);
}

Rect Sprite::PixelRect() const
{
    if (Image && Area == Rect{})
        return RectBetween({0, 0}, Vector2(Image->Width(), Image->Height()));
    return Area;
}

// The pixels include the bleed on both sides: 64 pixels at 2 per unit with a bleed of 4 are 32 - 8
// = 24 units.
Vector2 Sprite::Size() const { return SizeOf(PixelRect()) / PixelsPerUnit - 2 * Bleed; }

Sprite::Place Sprite::OnTexture()
{
    if (Image)
        return {Image, CoordinatesIn(*Image, PixelRect())};
    if (_page)
        return _place;

    BringPayload(true);
    if (_pixels.empty())
        return {};
    const int width = TruncTo<int>(Area.Width), height = TruncTo<int>(Area.Height);
    auto [page, area] = SpritePage::Add(width, height, _pixels);
    _page = std::move(page);
    // IsMiddleEmpty reads _pixels, so it has to run before DropPayload frees them.
    _place = {&_page->Image(), CoordinatesIn(_page->Image(), area), IsMiddleEmpty(width, height)};
    DropPayload();
    return _place;
}

bool Sprite::IsMiddleEmpty(int width, int height) const
{
    auto edge = [&](int side) { return std::max(TruncTo<int>((Borders[side] + Bleed) * PixelsPerUnit), 0); };
    // Row 0 is the bottom one, so rows start above the bottom border, edge(3). Borders that meet
    // leave nothing to look at, which counts as empty.
    for (int y = edge(3); y < height - edge(1); ++y)
        for (int x = edge(0); x < width - edge(2); ++x)
            if (_pixels[y * width + x].A != 0)
                return false;
    return true;
}

BakedAsset::Decoder Sprite::PayloadDecoder() const
{
    return [width = TruncTo<int>(Area.Width), height = TruncTo<int>(Area.Height)](std::string bytes) {
        return ReadTexturePayload(bytes, width, height);
    };
}

void Sprite::TakePayload(std::any decoded)
{
    if (!_page)
        _pixels = std::any_cast<std::vector<Color32>>(std::move(decoded));
}

void Sprite::Describe(TypeBuilder<Sprite>& type)
{
    type.Define<BakedAsset>({FIELD(Image), FIELD(Area), FIELD(PixelsPerUnit), FIELD(Borders), FIELD(Bleed)});
}

}
