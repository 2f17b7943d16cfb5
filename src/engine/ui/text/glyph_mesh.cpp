#include "engine/ui/text/glyph_mesh.h"

#include "engine/base/numbers.h"
#include "engine/render/sprite.h"
#include "engine/ui/canvas/canvas.h"
#include "engine/ui/canvas/mesh_builder.h"
#include "engine/ui/text/glyph_pages.h"
#include "engine/ui/text/text_material.h"

#include <algorithm>

namespace Lib::Engine
{

namespace
{

// Larger glyphs are stretched: a few of them would fill a page.
constexpr float largestPixelSize = 384;

// Below this size whole pixels would space letters unevenly, so each is kept at three places within a pixel.
constexpr float smallPixelSize = 48;

enum class Layer
{
    Outline,
    Letter
};

Color32 WithAlpha(Color32 color, float factor)
{
    color.A = RoundTo<std::uint8_t>(color.A * std::clamp(factor, 0.0f, 1.0f));
    return color;
}

void AddClipped(MeshBuilder& mesh, Rect area, Rect coordinates, Color32 color, const GlyphInk& ink)
{
    const float left = std::max(ink.LeftEdge - area.X, 0.0f);
    const float width = area.Width - left - std::max(area.X + area.Width - ink.RightEdge, 0.0f);
    if (width <= 0)
        return;
    const float perUnit = coordinates.Width / area.Width;
    mesh.AddQuad({area.X + left, area.Y, width, area.Height}, color,
                 {coordinates.X + left * perUnit, coordinates.Y, width * perUnit, coordinates.Height});
}

void AddGlyph(MeshBuilder& mesh, const PlacedGlyph& glyph, const GlyphInk& ink, Layer layer, Color32 color)
{
    const float scale = Canvas::PixelsPerUnit();
    const float pixelSize = glyph.Size * scale;
    const float x = glyph.Origin.x - ink.Scroll;
    if (pixelSize < 1 || x > ink.RightEdge || x + glyph.Width + glyph.Size < ink.LeftEdge)
        return;

    const float places = pixelSize < smallPixelSize ? 3 : 1;
    const float place = std::round(x * scale * places);
    const Vector2 origin{std::floor(place / places), std::round(glyph.Origin.y * scale)};

    GlyphPen pen{.Size = std::min(pixelSize, largestPixelSize), .Shift = (place - origin.x * places) / places};
    pen.Bolder = ink.Bolder * pen.Size;
    if (layer == Layer::Outline)
    {
        pen.Bolder += std::clamp(ink.Material->Outline, 0.0f, 1.0f) * pen.Size;
        pen.Drop = RoundTo<int>(std::clamp(ink.Material->Drop, 0.0f, 1.0f) * pen.Size);
    }
    const auto [page, coordinates, pixels] = GlyphInPage(*glyph.Face, glyph.Index, pen);
    if (!page)
        return;

    const float perPixel = glyph.Size / pen.Size;
    mesh.UseTexture(page);
    AddClipped(mesh,
               {origin.x / scale + pixels.X * perPixel, origin.y / scale + pixels.Y * perPixel, pixels.Width * perPixel,
                pixels.Height * perPixel},
               coordinates, color, ink);
}

}

void AddGlyphs(MeshBuilder& mesh, std::span<const PlacedGlyph> glyphs, const GlyphInk& ink)
{
    mesh.Snap = PixelSnap::Pivot;
    auto colorOf = [&](const PlacedGlyph& glyph) {
        return glyph.Tint ? WithAlpha(*glyph.Tint, ink.Color.A) : Color32::From(ink.Color);
    };

    if (auto* material = ink.Material; material && (material->Outline > 0 || material->Drop > 0))
        for (auto& glyph : glyphs)
            if (glyph.Face)
                AddGlyph(mesh, glyph, ink, Layer::Outline,
                         WithAlpha(Color32::From(material->Color), colorOf(glyph).A / 255.0f));

    for (auto& glyph : glyphs)
        if (glyph.Face)
            AddGlyph(mesh, glyph, ink, Layer::Letter, colorOf(glyph));

    for (auto& glyph : glyphs)
        if (glyph.Picture)
            mesh.AddSprite(*glyph.Picture, {glyph.Origin.x - ink.Scroll, glyph.Origin.y, glyph.Width, glyph.Size},
                           WithAlpha(Color32::White(), ink.Color.A));
}

}
