#pragma once

#include "engine/base/rect.h"
#include "engine/ui/layout/rect_alignment.h"
#include "engine/ui/text/placed_glyph.h"
#include "engine/ui/text/text_lines.h"

namespace Lib::Engine
{

// Where and how large a text stands, in units.
struct TextFrame
{
    Rect Area;
    float Size = 0;
    float MinSize = 0;
    bool Wraps = false;
    bool Overflows = false; // it is never cut at the right: a field scrolls it
    RectAlignment Alignment = RectAlignment::MiddleCenter;

    bool operator==(const TextFrame&) const = default;
};

// A text from its characters to the places of its glyphs. Each step is done again only when what it reads has changed,
// and allocates only for a longer text than any before.
class TypesetText
{
public:
    void Shape(std::string_view text, const ShapingRules& rules);

    // Of the unbroken text at the full size; the height that it needs at the frame's width.
    float PreferredWidth(const TextFrame& frame) const;
    float PreferredHeight(const TextFrame& frame) const;

    // All below answers for this frame.
    void Place(const TextFrame& frame);

    std::span<const PlacedGlyph> Glyphs() const { return _glyphs; }
    const TextLines& Lines() const { return _lines; }

    // from the first line's capitals to the last one's baseline
    const Rect& Bounds() const { return _bounds; }

    // the characters that are placed, with a line break after each line but the last
    std::string ShownText() const;
    bool HasBox() const;

    // For a text of one line: where the caret stands before a character, and the character nearest to a place.
    float CaretPlace(std::size_t character) const;
    std::size_t CharacterAt(float x) const;
    float FirstLineMiddle() const { return _top - TextLines::Distance * _lines.Size() / 2; }

private:
    float LeftOf(float width) const;
    void PlaceLine(const TextLine& line);
    void PlaceGlyph(const TextGlyph& glyph, Vector2 pen);

    ShapedText _shaped;
    std::optional<TextFrame> _frame;
    TextLines _lines;
    std::vector<PlacedGlyph> _glyphs;
    float _top = 0;
    Rect _bounds;
};

}
