/*
 * Computes pictures of textures, sprites, films and sounds directly from their data, without a
 * scene. Textures and sprites are laid over a ground where they are transparent, and come out
 * opaque. A texture without pixels, a sprite without a texture and a film without frames give a
 * plain white picture.
 */
#include "tests/programs/gallery/stills.h"

#include "engine/base/numbers.h"
#include "engine/base/vectors.h"
#include "engine/render/jpeg_file.h"
#include "tools/art/sound/sound_picture.h"

#include <glm/common.hpp>

#include <algorithm>
#include <cstring>

namespace Gallery
{

namespace
{

constexpr Color32 paper{20, 23, 56, 255};
constexpr Color32 panel{62, 84, 150, 255};

Vector4 Parts(Color32 color) { return Vector4(color.R, color.G, color.B, color.A) / 255.0f; }
Color32 Opaque(Vector3 color) { return Color32::From({color.r, color.g, color.b, 1}); }

}

Still TexturePicture(Texture& texture, PixelSize room)
{
    const auto pixels = texture.ReadPixels();
    if (pixels.empty())
        return Still(room, Color32::White());

    const PixelSize size(texture.Width(), texture.Height());
    // Two copies must fit each way. Enlarging uses whole factors, so that all texels are equally
    // large: 64 texels in a room of 300 allow 2.34, which becomes 2. Shrinking keeps its fraction,
    // and at least one pixel remains.
    float scale = std::min(float(room.x) / float(2 * size.x), float(room.y) / float(2 * size.y));
    scale = scale >= 1 ? std::floor(scale) : scale;
    Still still(glm::max(PixelSize(Vector2(size * 2) * scale), 1), paper);

    // the mean of all that falls into a pixel
    auto colorAt = [&](PixelSize place) {
        // The range of texels under one pixel, counted over both copies. With 512 texels shown
        // twice on 256 pixels, pixel 5 covers texels 20 to 23. When enlarged, from + 1 keeps the
        // range from being empty.
        const PixelSize from = place * size * 2 / still.Size,
                        to = glm::max((place + 1) * size * 2 / still.Size, from + 1);
        Vector4 sum(0);
        for (int y = from.y; y < to.y; ++y)
            for (int x = from.x; x < to.x; ++x)
                sum += Parts(pixels[std::size_t(y % size.y) * size.x + x % size.x]);
        return sum / float((to.x - from.x) * (to.y - from.y));
    };
    for (int y = 0; y < still.Size.y; ++y)
        for (int x = 0; x < still.Size.x; ++x)
        {
            const Vector4 color = colorAt({x, y});
            const float board = (x / 16 + y / 16) % 2 ? 0.35f : 0.45f;
            // The colour isn't multiplied by alpha here, so it counts as multiplied already; the
            // board fills up what alpha leaves.
            still.At(x, y) = Opaque(Vector3(color) + (texture.Settings().IsData ? 0 : board * (1 - color.a)));
        }
    return still;
}

Still SpritePicture(Sprite& sprite)
{
    const auto [texture, place, hasEmptyMiddle] = sprite.OnTexture();
    if (!texture)
        return Still(SmallCell, Color32::White());

    const auto pixels = texture->ReadPixels();
    const Vector2 size(texture->Width(), texture->Height());
    // The place is given in fractions of the texture: 0.25 of 256 texels is texel 64.
    const PixelSize corner = glm::round(Vector2(place.X, place.Y) * size);
    Still still(glm::round(Vector2(place.Width, place.Height) * size), paper);
    for (int y = 0; y < still.Size.y; ++y)
        for (int x = 0; x < still.Size.x; ++x)
        {
            const Vector4 color = Parts(pixels[std::size_t(corner.y + y) * texture->Width() + corner.x + x]);
            still.At(x, y) = Opaque(Vector3(color + Parts(panel) * (1 - color.a)));
        }
    return still;
}

Still FilmPicture(const VideoClip& film, double seconds)
{
    Still still({film.Width, film.Height}, Color32::White());
    // Beyond its end the film starts again: at 30 frames a second and 300 frames, second 10.5
    // gives 315 and so frame 15.
    if (auto& frames = film.Frames())
        still.Pixels = ReadJpeg(frames->at(TruncTo<int>(seconds * film.Rate) % film.FrameCount)).Pixels;
    return still;
}

Still SoundPicture(const AudioSamples& samples, PixelSize size)
{
    Still still(size, paper);
    // Copies as many bytes as the still holds, so the drawn picture must have the same size and
    // four bytes a pixel.
    std::memcpy(still.Pixels.data(), Lib::Art::DrawSound(samples, size.x, size.y).Pixels.data(),
                still.Pixels.size() * sizeof(Color32));
    return still;
}

}
