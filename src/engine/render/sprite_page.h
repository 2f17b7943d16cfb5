#pragma once

#include "engine/base/rect.h"
#include "engine/render/texture.h"

#include <memory>
#include <span>
#include <vector>

namespace Lib::Engine
{

// A texture that sprites share, so that one draw call shows many. It lives as long as one of them does.
//
// Sprites stand side by side on shelves. Each repeats its rim into a margin of its own, wide enough for the smallest
// mip level: no neighbour shows at its edge, and an opaque edge stays opaque however far it is stretched.
class SpritePage
{
public:
    static constexpr int Side = 2048;

    struct Cell
    {
        std::shared_ptr<SpritePage> Page;
        Rect Area; // in pixels
    };

    // Into the first page that has room, or a new one. A picture too large for any is an ArgumentError.
    static Cell Add(int width, int height, std::span<const Color32> pixels);

    SpritePage();

    Texture& Image() { return _image; }

private:
    struct Shelf
    {
        int Y;
        int Height;
        int Filled = 0;
    };

    // Gives the area its place.
    bool FindRoom(PixelArea& area);
    int RowsLeft() const;

    Texture _image;
    std::vector<Shelf> _shelves;

    // A software renderer clears a new page, which takes it longer than a frame. So the next one is made while a
    // screen's sprites come, before play needs it.
    std::shared_ptr<SpritePage> _next;
};

}
