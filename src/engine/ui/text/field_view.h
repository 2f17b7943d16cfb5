#pragma once

#include "engine/ui/text/glyph_mesh.h"
#include "engine/ui/text/text_caret.h"

namespace Lib::Engine
{

class TypesetText;

// Draws the text of an input field: scrolled so that the caret is in view, with the selection behind it.
class FieldView
{
public:
    TextCaret Caret;
    bool ShowsCaret = false;

    // in units that the text lies to the left
    float Scroll() const { return _scroll; }

    void Fill(MeshBuilder& mesh, const TypesetText& text, const Rect& area, GlyphInk ink);

private:
    float _scroll = 0;
};

}
