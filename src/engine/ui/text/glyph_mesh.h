#pragma once

#include "engine/base/color.h"
#include "engine/base/rect.h"
#include "engine/ui/text/placed_glyph.h"

#include <cmath>
#include <span>

namespace Lib::Engine
{

class MeshBuilder;
class TextMaterial;

struct GlyphInk
{
    Engine::Color Color; // of glyphs without a tint; its alpha counts for all
    const TextMaterial* Material = nullptr;
    float Bolder = 0; // as a part of the size

    // All is moved to the left by so many units, and then drawn only between these two edges.
    float Scroll = 0;
    float LeftEdge = -INFINITY;
    float RightEdge = INFINITY;
};

// All outlines, then all letters, then the pictures. Letters lie at whole pixels from the pivot.
void AddGlyphs(MeshBuilder& mesh, std::span<const PlacedGlyph> glyphs, const GlyphInk& ink);

}
