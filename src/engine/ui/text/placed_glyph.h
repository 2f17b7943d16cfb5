#pragma once

#include "engine/assets/ref.h"
#include "engine/base/vectors.h"
#include "engine/render/color32.h"

#include <optional>

namespace Lib::Engine
{

class FontFace;
class Sprite;

// A glyph or a picture at its place in a node, in units.
struct PlacedGlyph
{
    FontFace* Face = nullptr;
    std::uint32_t Index = 0;
    Ref<Sprite> Picture{};

    Vector2 Origin{0, 0}; // on the baseline; of a picture its bottom left corner
    float Size = 0;       // of a picture its height
    float Width = 0;
    std::optional<Color32> Tint{};
};

}
