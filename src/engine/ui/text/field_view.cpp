/*
 * Works out how far a field's text is scrolled, then adds the selection, the caret and the glyphs
 * to the mesh in this order, so glyphs lie over the bars. The scroll is kept from one call to the
 * next.
 */
#include "engine/ui/text/field_view.h"

#include "engine/ui/canvas/canvas.h"
#include "engine/ui/canvas/mesh_builder.h"
#include "engine/ui/text/typeset_text.h"

namespace Lib::Engine
{

static constexpr float caretWidth = 3;
static constexpr float selectionAlpha = 0.3f;

void FieldView::Fill(MeshBuilder& mesh, const TypesetText& text, const Rect& area, GlyphInk ink)
{
    // as little as shows the caret, and never so far that room stays free behind the text
    const float right = area.X + area.Width;
    const float caret = text.CaretPlace(Caret.Position);
    // In an area from 0 to 100, a caret at 140 raises a scroll of 0 to 43. If the text then
    // shrinks to end at 50, the next line brings it back to 0.
    _scroll = std::max(std::min(_scroll, caret - area.X), caret + caretWidth - right);
    _scroll = std::max(std::min(_scroll, text.CaretPlace(MarkedText::MostCharacters) + caretWidth - right), 0.0f);

    auto addBar = [&](float from, float to, float alpha) {
        const float scale = Canvas::PixelsPerUnit();
        auto snapped = [&](float x) {
            // Cut to the area, then rounded to whole pixels so that the edges are sharp.
            return std::round(std::min(std::max(x - _scroll, area.X), right) * scale) / scale;
        };
        const float height = TextLines::Distance * text.Lines().Size();
        auto color = ink.Color;
        color.A *= alpha;
        mesh.UseTexture(nullptr);
        mesh.AddQuad({snapped(from), text.FirstLineMiddle() - height / 2, snapped(to) - snapped(from), height},
                     Color32::From(color));
    };
    if (Caret.Selects())
        addBar(text.CaretPlace(Caret.First()), text.CaretPlace(Caret.End()), selectionAlpha);
    if (ShowsCaret)
        addBar(caret, caret + caretWidth, 1);

    ink.Scroll = _scroll;
    ink.LeftEdge = area.X;
    ink.RightEdge = right;
    AddGlyphs(mesh, text.Glyphs(), ink);
}

}
