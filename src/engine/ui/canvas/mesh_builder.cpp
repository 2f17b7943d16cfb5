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

// The lines between the slices of a sprite on one axis.
struct SliceLines
{
    int Count = 2;
    std::array<float, 4> Places{};
    std::array<float, 4> Shares{0, 1}; // of the picture with its bleed
};

// `before` and `after` are the borders, `scale` is what is left of them.
SliceLines LinesOf(float start, float length, float before, float after, float ownLength, float bleed, float scale)
{
    const float end = start + length;
    const float outside = bleed * scale;
    if (before + after <= 0)
        return {.Places = {start - outside, end + outside}};

    const float whole = ownLength + 2 * bleed;
    return {4,
            {start - outside, start + before * scale, end - after * scale, end + outside},
            {0, (bleed + before) / whole, 1 - (bleed + after) / whole, 1}};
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
            if (x == 1 && y == 1 && place.HasEmptyMiddle)
                continue;
            const int below = first + y * columns.Count + x, above = below + columns.Count;
            AddTriangle(below, above, above + 1);
            AddTriangle(above + 1, below + 1, below);
        }
}

}
