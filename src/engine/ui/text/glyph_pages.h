#pragma once

#include "engine/assets/ref.h"
#include "engine/base/rect.h"
#include "engine/render/texture.h"
#include "engine/ui/text/font_face.h"

// Glyphs at their true pixel size, white in shared textures.
//
// When the pages are full they are emptied, all meshes are marked, and what is visible fills them again. Only when that
// doesn't fit either is there one page more.

namespace Lib::Engine
{

struct PagedGlyph
{
    Ref<Texture> Page; // none for a blank
    Rect Coordinates;
    Rect Pixels; // from the glyph's origin
};

// Draws it when no page has it.
PagedGlyph GlyphInPage(FontFace& face, std::uint32_t glyph, const GlyphPen& pen);

}
