#pragma once

#include "engine/assets/ref.h"
#include "engine/base/rect.h"
#include "engine/base/vectors.h"
#include "engine/render/color32.h"
#include "engine/render/texture.h"

#include <span>
#include <vector>

namespace Lib::Engine
{

class Sprite;

struct CanvasVertex
{
    Vector2 Position{0, 0};           // in units from the pivot
    Color32 Color = Color32::White(); // not premultiplied
    Vector2 Uv0{0, 0};
    Vector2 Uv1{0, 0};
};

// What a canvas rounds to whole pixels, while the node is neither turned nor scaled.
enum class PixelSnap
{
    Vertices, // each by itself: edges are sharp, and neighbours meet
    Pivot,    // the mesh moves as a whole: for letters, which their label puts at whole pixels from the pivot
    Nothing,
};

// The triangles of one graphic, in the order of drawing. Both sides are drawn. Refilling allocates nothing while the
// mesh doesn't grow.
class MeshBuilder
{
public:
    // A run of indices with one texture; without a texture it has the vertices' colours alone.
    struct Part
    {
        Ref<Texture> Image;
        int First = 0;
        int Count = 0;
    };

    static constexpr Rect WholeTexture{0, 0, 1, 1};

    PixelSnap Snap = PixelSnap::Vertices;

    void Clear();

    // For the triangles that follow. Each change may cost a draw call.
    void UseTexture(Ref<Texture> texture) { _texture = texture; }

    // Answers its index.
    int AddVertex(const CanvasVertex& vertex);

    // An index that no vertex has yet is an IndexError.
    void AddTriangle(int a, int b, int c);

    void AddQuad(const Rect& area, Color32 color, const Rect& coordinates = WholeTexture);

    // Fills the area with it: its borders keep their size and its bleed lies outside. Its texture is in use afterwards.
    void AddSprite(Sprite& sprite, const Rect& area, Color32 color);

    std::span<CanvasVertex> Vertices() { return _vertices; }
    std::span<const CanvasVertex> Vertices() const { return _vertices; }
    std::span<const int> Indices() const { return _indices; }
    std::span<const Part> Parts() const { return _parts; }

private:
    std::vector<CanvasVertex> _vertices;
    std::vector<int> _indices;
    std::vector<Part> _parts;
    Ref<Texture> _texture;
};

}
