/*
 * Measures and finishes the pixels that a camera gave. Covered and AddEdge share one threshold of
 * alpha, so what is measured is also what gets the rim. Studio adds the edge before it calls
 * Halved, so that the shrinking smooths the rim along with the rest.
 */
#include "tools/art/picture/shot.h"

#include "engine/base/numbers.h"
#include "engine/base/vectors.h"

#include <glm/common.hpp>
#include <glm/ext/vector_int2.hpp>

#include <algorithm>

using namespace Lib::Engine;

namespace Lib::Art
{

namespace
{

constexpr Vector4 ink(13, 16, 36, 255);
constexpr int solid = 128; // a pixel with less alpha is a glow or a soft rim

Vector4 Parts(Color32 color) { return {color.R, color.G, color.B, color.A}; }

Color32 Whole(Vector4 parts)
{
    return {RoundTo<std::uint8_t>(parts.r), RoundTo<std::uint8_t>(parts.g), RoundTo<std::uint8_t>(parts.b),
            RoundTo<std::uint8_t>(parts.a)};
}

}

std::optional<PixelArea> Shot::Covered() const
{
    // Both start beyond the picture on the wrong side, so the first solid pixel sets them, and a
    // picture without one leaves most at -1. Columns 3 to 7 give a width of 7 - 3 + 1 = 5.
    glm::ivec2 least(Width, Height), most(-1);
    for (int y = 0; y < Height; ++y)
        for (int x = 0; x < Width; ++x)
            if (Pixels[y * Width + x].A >= solid)
                least = glm::min(least, {x, y}), most = glm::max(most, {x, y});
    if (most.x < 0)
        return {};
    return PixelArea{least.x, least.y, most.x - least.x + 1, most.y - least.y + 1};
}

void Shot::AddEdge(float pixels)
{
    auto isSolid = [&](int x, int y) {
        // Clamping repeats the outermost pixels, so a thing cut off by the picture's border gets
        // no rim along the cut.
        return Pixels[std::clamp(y, 0, Height - 1) * Width + std::clamp(x, 0, Width - 1)].A >= solid;
    };
    std::vector<float> cover(Pixels.size());
    auto stampDisc = [&, reach = TruncTo<int>(pixels) + 1](int middleX, int middleY) {
        for (int y = std::max(middleY - reach, 0); y <= std::min(middleY + reach, Height - 1); ++y)
            for (int x = std::max(middleX - reach, 0); x <= std::min(middleX + reach, Width - 1); ++x)
            {
                const float distance = std::sqrt(float((x - middleX) * (x - middleX) + (y - middleY) * (y - middleY)));
                // The old cover is the lower bound, so overlapping discs keep the larger value and
                // never add up. With pixels = 2 the cover is 1 up to a distance of 2, 0.5 at 2.5
                // and 0 at 3, which is why reach is one more.
                cover[y * Width + x] = std::clamp(pixels + 1 - distance, cover[y * Width + x], 1.0f);
            }
    };
    // Solid pixels with four solid neighbours can be skipped: for any pixel outside, one of those
    // neighbours is nearer.
    for (int y = 0; y < Height; ++y)
        for (int x = 0; x < Width; ++x)
            if (isSolid(x, y) && !(isSolid(x - 1, y) && isSolid(x + 1, y) && isSolid(x, y - 1) && isSolid(x, y + 1)))
                stampDisc(x, y);

    // The ink goes behind: it gets only the share that the pixel lets through. Alpha 255 stays as
    // it is, alpha 0 under full cover becomes pure ink, and the sum can't pass 255.
    for (std::size_t i = 0; i < Pixels.size(); ++i)
        Pixels[i] = Whole(Parts(Pixels[i]) + ink * cover[i] * (1 - float(Pixels[i].A) / 255));
}

Shot Shot::Halved() const
{
    Shot half{Width / 2, Height / 2};
    for (int y = 0; y < half.Height; ++y)
        for (int x = 0; x < half.Width; ++x)
        {
            // The pixel, its right neighbour and the two in the next row. Premultiplied colours
            // need no weighting by alpha here. An odd last row or column is dropped.
            auto* four = &Pixels[2 * y * Width + 2 * x];
            half.Pixels.push_back(
                Whole((Parts(four[0]) + Parts(four[1]) + Parts(four[Width]) + Parts(four[Width + 1])) / 4.0f));
        }
    return half;
}

}
