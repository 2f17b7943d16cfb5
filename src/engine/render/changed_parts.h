#pragma once

#include "engine/base/rect.h"
#include "engine/render/texture.h"

#include <span>
#include <vector>

namespace Lib::Engine
{

// The few parts of the screen, in whole pixels, that look different from the last frame. They may overlap.
class ChangedParts
{
public:
    void Add(const Rect& part);
    void AddScreen();
    void Clear() { _parts.clear(); }

    std::span<const Rect> All() const { return _parts; }
    bool CoverScreen() const;
    static PixelArea AreaOf(const Rect& part);

private:
    std::vector<Rect> _parts;
};

}
