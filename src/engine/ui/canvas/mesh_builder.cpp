#include "engine/ui/canvas/mesh_builder.h"

#include "engine/base/checked.h"
#include "engine/base/rect_math.h"
#include "engine/render/sprite.h"

#include <algorithm>
#include <array>

namespace Lib::Engine
{

namespace
{

// A middle that is squeezed on one axis would be drawn from a coarse mip level, and be blurred on both. So it shows
// this many strips of the picture at their own size, and leaves out what lies between them.
constexpr int strips = 4;
constexpr float mostSqueeze = 1.5f;

// The lines between the slices of a sprite on one axis.
struct SliceLines
{
    int Count = 0;
    std::array<float, 2 * strips + 2> Places{};
    std::array<float, 2 * strips + 2> Shares{}; // of the picture with its bleed

    void Add(float place, float share)
    {
        Places[Count] = place;
        Shares[Count++] = share;
    }

    // Both are about the slice that begins at this line.
    bool HasLength(int line) const { return Places[line + 1] > Places[line]; }
    bool IsMiddle(int line) const { return line > 0 && line + 2 < Count; }
};

// `before` and `after` are the borders, `scale` is what is left of them.
SliceLines LinesOf(float start, float length, float before, float after, float ownLength, float bleed, float scale)
{
    SliceLines lines;
    lines.Add(start - bleed * scale, 0);
    if (before + after > 0)
    {
        auto shareAt = [&](float inMiddle) { return (bleed + before + inMiddle) / (ownLength + 2 * bleed); };
        const float from = start + before * scale, middle = std::max(length - (before + after) * scale, 0.0f);
        const float ownMiddle = ownLength - before - after;

        lines.Add(from, shareAt(0));
        if (middle * mostSqueeze < ownMiddle * scale)
        {
            const float strip = middle / scale / strips;
            const float step = (ownMiddle - strip) / (strips - 1);
            for (float next = 1; next < strips; ++next)
            {
                lines.Add(from + middle * next / strips, shareAt((next - 1) * step + strip));
                lines.Add(from + middle * next / strips, shareAt(next * step));
            }
        }
        lines.Add(from + middle, shareAt(ownMiddle));
    }
    lines.Add(start + length + bleed * scale, 1);
    return lines;
}

}

void MeshBuilder::Clear()
{
    _vertices.clear();
    _indices.clear();
    _parts.clear();
    _texture = nullptr;
    Snap = PixelSnap::Vertices;
}

int MeshBuilder::AddVertex(const CanvasVertex& vertex)
{
    _vertices.push_back(vertex);
    return static_cast<int>(_vertices.size()) - 1;
}

void MeshBuilder::AddTriangle(int a, int b, int c)
{
    for (int index : {a, b, c})
        if (index < 0 || index >= std::ssize(_vertices))
            ThrowIndexError(index, _vertices.size());

    if (_parts.empty() || _parts.back().Image != _texture)
        _parts.push_back({_texture, static_cast<int>(_indices.size())});
    _indices.insert(_indices.end(), {a, b, c});
    _parts.back().Count += 3;
}

void MeshBuilder::AddQuad(const Rect& area, Color32 color, const Rect& coordinates)
{
    const int first = static_cast<int>(_vertices.size());
    for (Vector2 corner : {Vector2(0, 0), Vector2(0, 1), Vector2(1, 1), Vector2(1, 0)})
        AddVertex({MinOf(area) + SizeOf(area) * corner, color, MinOf(coordinates) + SizeOf(coordinates) * corner});
    AddTriangle(first, first + 1, first + 2);
    AddTriangle(first + 2, first + 3, first);
}

void MeshBuilder::AddSprite(Sprite& sprite, const Rect& area, Color32 color)
{
    const auto place = sprite.OnTexture();
    if (!place.Image || !(area.Width > 0 && area.Height > 0))
        return;
    UseTexture(place.Image);

    // borders that don't fit shrink together, so that corners keep their shape
    const float left = sprite.Borders[0], top = sprite.Borders[1], right = sprite.Borders[2],
                bottom = sprite.Borders[3];
    float scale = 1;
    if (left + right > area.Width)
        scale = area.Width / (left + right);
    if (top + bottom > area.Height)
        scale = std::min(scale, area.Height / (top + bottom));
    const auto columns = LinesOf(area.X, area.Width, left, right, sprite.Size().x, sprite.Bleed, scale);
    const auto rows = LinesOf(area.Y, area.Height, bottom, top, sprite.Size().y, sprite.Bleed, scale);

    // neighbours share their vertices, so no seam can open
    const int first = static_cast<int>(_vertices.size());
    for (int y = 0; y < rows.Count; ++y)
        for (int x = 0; x < columns.Count; ++x)
            AddVertex(
                {{columns.Places[x], rows.Places[y]},
                 color,
                 MinOf(place.Coordinates) + SizeOf(place.Coordinates) * Vector2(columns.Shares[x], rows.Shares[y])});

    for (int y = 0; y + 1 < rows.Count; ++y)
        for (int x = 0; x + 1 < columns.Count; ++x)
        {
            if (!columns.HasLength(x) || !rows.HasLength(y))
                continue;
            if (place.HasEmptyMiddle && columns.IsMiddle(x) && rows.IsMiddle(y))
                continue;
            const int below = first + y * columns.Count + x, above = below + columns.Count;
            AddTriangle(below, above, above + 1);
            AddTriangle(above + 1, below + 1, below);
        }
}

}
