/*
 * Paints shapes measured in world units onto a grid of pixels. Fill and Stroke both go through
 * Draw, which turns the distance from an outline into alpha, and Draw hands that to Paint, which
 * blends it over the pixels. Later calls therefore cover earlier ones, and the picture itself
 * stays opaque.
 */
#include "tools/level/canvas.h"

#include "engine/base/numbers.h"

#include <glm/common.hpp>

#include <algorithm>
#include <cstring>

namespace App::Level
{

using namespace Lib::Engine;

Color Mixed(Color from, Color to, float share)
{
    share = std::clamp(share, 0.f, 1.f);
    return {glm::mix(from.R, to.R, share), glm::mix(from.G, to.G, share), glm::mix(from.B, to.B, share),
            glm::mix(from.A, to.A, share)};
}

// Truncation drops the fraction, so the added half rounds to the nearest: 0.5 gives 128 and 1
// gives 255.
static std::uint8_t Byte(float share) { return TruncTo<std::uint8_t>(share * 255 + 0.5f); }

Canvas::Canvas(Vector2 lower, Vector2 size, float pixelsPerUnit, Color background)
    : _lower(lower),
      _pixelSize(1 / pixelsPerUnit),
      _picture{RoundTo<int>(size.x * pixelsPerUnit), RoundTo<int>(size.y * pixelsPerUnit)}
{
    // The background's own alpha is ignored.
    const std::uint8_t pixel[] = {Byte(background.R), Byte(background.G), Byte(background.B), 255};
    _picture.Pixels.resize(std::size_t(4 * _picture.Width * _picture.Height));
    for (std::size_t i = 0; i < _picture.Pixels.size(); i += 4)
        std::memcpy(&_picture.Pixels[i], pixel, 4);
}

void Canvas::Paint(Vector2 lower, Vector2 upper, FunctionRef<Color(Vector2)> colourAt)
{
    // Rounding the bounds picks the pixels whose centres lie within: from 2.3 on pixel 2 with its
    // centre at 2.5 is in, from 2.6 on it is out. The limits below cut off what lies beyond the
    // picture.
    const Vector2 first = (lower - _lower) / _pixelSize, end = (upper - _lower) / _pixelSize;
    for (int y = std::max(RoundTo<int>(first.y), 0); y < std::min(RoundTo<int>(end.y), _picture.Height); ++y)
        for (int x = std::max(RoundTo<int>(first.x), 0); x < std::min(RoundTo<int>(end.x), _picture.Width); ++x)
        {
            const Color colour = colourAt(_lower + (Vector2(x, y) + 0.5f) * _pixelSize);
            if (colour.A <= 0)
                continue;
            auto* pixel = &_picture.Pixels[std::size_t(4 * (y * _picture.Width + x))];
            // Only three bytes are blended; the fourth keeps its 255.
            for (float part : {colour.R, colour.G, colour.B})
            {
                *pixel = Byte(glm::mix(float(*pixel) / 255, part, colour.A));
                ++pixel;
            }
        }
}

void Canvas::Fill(const Outline& outline, Color colour) { Draw(outline, colour, true); }

void Canvas::Stroke(const Outline& outline, Color colour) { Draw(outline, colour, false); }

void Canvas::Draw(const Outline& outline, Color colour, bool isFilled)
{
    // The turned half axes added up without signs give the box around the rectangle: 4 by 2 turned
    // by a quarter gives halves of 1 and 2.
    const Vector2 half = outline.IsCircle() ? Vector2(outline.Radius())
                                            : glm::abs(Turned({outline.Size().x / 2, 0}, outline.Yaw())) +
                                                  glm::abs(Turned({0, outline.Size().y / 2}, outline.Yaw()));
    // A stroke fades out one pixel beyond the outline, so the box needs a margin or the soft edge
    // would be cut.
    Paint(outline.Centre() - half - 2 * _pixelSize, outline.Centre() + half + 2 * _pixelSize, [&](Vector2 point) {
        const float pixels = outline.Distance(point) / _pixelSize;
        // A filled shape covers a pixel by half when its centre is on the edge, fully from half a
        // pixel inside. A stroke is full on the line and gone one pixel to either side.
        const float cover = std::clamp(isFilled ? 0.5f - pixels : 1 - std::abs(pixels), 0.f, 1.f);
        return Color{colour.R, colour.G, colour.B, colour.A * cover};
    });
}

}
