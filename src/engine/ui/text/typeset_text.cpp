/*
 * Takes a text through shaping, line breaking and placing, and answers where its glyphs, bounds
 * and caret lie. Shape comes first, then Place; the caret methods read the frame and so need a
 * Place after each new text. An equal frame is skipped until Shape sees another text and forgets
 * it. Heights grow upwards, so lines go down from _top. The preferred measures use separate lines
 * and leave the placed ones alone.
 */
#include "engine/ui/text/typeset_text.h"

#include "engine/base/rect_math.h"
#include "engine/base/text.h"
#include "engine/render/sprite.h"

#include <algorithm>
#include <cmath>

namespace Lib::Engine
{

// Valid until the next call.
static const TextLines& LinesIn(const ShapedText& text, const TextRoom& room)
{
    [[clang::no_destroy]] static TextLines lines;
    lines.Fit(text, room);
    return lines;
}

void TypesetText::Shape(std::string_view text, const ShapingRules& rules)
{
    if (_shaped.Set(text, rules))
        _frame.reset();
}

float TypesetText::PreferredWidth(const TextFrame& frame) const
{
    return std::ceil(LinesIn(_shaped, {INFINITY, INFINITY, frame.Size, frame.Size}).Width());
}

float TypesetText::PreferredHeight(const TextFrame& frame) const
{
    const float width = frame.Wraps ? frame.Area.Width : INFINITY;
    // The height has no limit here, so the size goes down just for something too wide for the
    // frame.
    return LinesIn(_shaped, {width, INFINITY, frame.Size, frame.MinSize, frame.Wraps}).Height();
}

void TypesetText::Place(const TextFrame& frame)
{
    if (std::exchange(_frame, frame) == frame)
        return;
    const auto& area = frame.Area;
    _lines.Fit(_shaped, {frame.Overflows ? INFINITY : area.Width, area.Height, frame.Size, frame.MinSize, frame.Wraps});

    // An empty text still has a place for the caret. A line that is too high lacks as much above as below.
    const float spare = area.Height - (_lines.Lines().empty() ? TextLines::Distance * _lines.Size() : _lines.Height());
    // A line of 12 in an area of 10 spares -2, so _top lies 1 above the area and the line's bottom
    // 1 below it.
    _top = area.Y + area.Height - spare * (spare < 0 ? 0.5f : ShareBefore(frame.Alignment, RectAxis::Vertical));

    _glyphs.clear();
    _bounds = {};
    for (auto& line : _lines.Lines())
        PlaceLine(line);
}

float TypesetText::LeftOf(float width) const
{
    // A text wider than the area begins at its left edge, whatever the alignment.
    const float spare = std::max(_frame->Area.Width - width, 0.0f);
    return _frame->Area.X + spare * ShareBefore(_frame->Alignment, RectAxis::Horizontal);
}

void TypesetText::PlaceLine(const TextLine& line)
{
    const float size = _lines.Size();
    const float width = line.Width * size;
    const float capitals = _shaped.CapitalHeight() * line.Scale * size;
    // Centres the capitals in the line: at size 10, with capitals of 0.7 in a first line of 1.2,
    // the middle is 6 below _top and the baseline 3.5 further, at 9.5.
    const Rect box{LeftOf(width), _top - (line.Top + line.Height() / 2) * size - capitals / 2, width, capitals};
    if (width > 0)
        _bounds = _bounds.Width > 0 ? RectAround(_bounds, box) : box;

    float used = 0;
    auto place = [&](const TextGlyph& glyph) {
        const float advance = glyph.Advance * size;
        // Right to left, a first glyph of 10 in a line of 30 stands at 20, and an ellipsis ends up
        // leftmost.
        PlaceGlyph(glyph, {box.X + (_shaped.IsRightToLeft() ? width - used - advance : used), box.Y});
        used += advance;
    };
    std::ranges::for_each(_shaped.Glyphs().subspan(line.First, line.End - line.First), place);
    if (line.Ellipsis)
        place(*line.Ellipsis);
}

void TypesetText::PlaceGlyph(const TextGlyph& glyph, Vector2 pen)
{
    const auto& look = _shaped.LookOf(glyph);
    const float size = _lines.Size();
    PlacedGlyph placed{.Face = glyph.Face,
                       .Index = glyph.Index,
                       .Origin = pen + glyph.Offset * size,
                       .Size = size * look.Scale,
                       .Width = size * glyph.Advance,
                       .Tint = look.Tint};
    if (!glyph.Face)
    {
        placed.Picture = look.Picture;
        // Brings the picture's middle to that of the capitals: at size 20 with capitals of 0.75 it
        // moves down by 5 and reaches from -5 to 20, around 7.5. This needs Size before the next
        // line turns it into the picture's height.
        placed.Origin.y += (_shaped.CapitalHeight() - ShapedText::PictureHeight) * placed.Size / 2;
        placed.Size *= ShapedText::PictureHeight;
    }
    _glyphs.push_back(placed);
}

std::string TypesetText::ShownText() const
{
    const auto glyphs = _shaped.Glyphs();
    const std::u32string_view characters = _shaped.Characters();
    auto start = [&](std::size_t glyph) { return glyph < glyphs.size() ? glyphs[glyph].Character : characters.size(); };

    std::string text;
    for (auto& line : _lines.Lines())
    {
        if (&line != _lines.Lines().data())
            text += '\n';
        // Runs up to the character of the glyph after the line, so all letters of a ligature at
        // its end show.
        text += ToUtf8(characters.substr(start(line.First), start(line.End) - start(line.First)));
        if (line.Ellipsis)
            text += "…";
    }
    return text;
}

bool TypesetText::HasBox() const
{
    return std::ranges::any_of(_glyphs, [](auto& glyph) { return glyph.Face && glyph.Index == FontFace::Box; });
}

float TypesetText::CaretPlace(std::size_t character) const
{
    const auto glyphs = _shaped.Glyphs();
    float used = 0;
    for (std::size_t i = 0; i < glyphs.size() && glyphs[i].Character < character; ++i)
    {
        // the letters of a ligature share its width
        const std::size_t first = glyphs[i].Character;
        // An "ffi" glyph of width 0.9 adds 0.3 for a caret before its second letter. A glyph that
        // shares its character with the next has end == first and counts in full, without a
        // division by 0.
        const std::size_t end = i + 1 < glyphs.size() ? glyphs[i + 1].Character : _shaped.Characters().size();
        const float share =
            character < end ? static_cast<float>(character - first) / static_cast<float>(end - first) : 1;
        used += glyphs[i].Advance * share;
    }
    return LeftOf(_lines.Width()) + used * _lines.Size();
}

std::size_t TypesetText::CharacterAt(float x) const
{
    std::size_t low = 0;
    // Halves the range by the middles of the characters. With letters 10 wide from 0, x = 14 lies
    // past the middle at 5 but not the one at 15, which gives 1; a place beyond the last letter
    // gives the length.
    for (auto high = _shaped.Characters().size(); low < high;)
    {
        const auto middle = (low + high) / 2;
        if ((CaretPlace(middle) + CaretPlace(middle + 1)) / 2 < x)
            low = middle + 1;
        else
            high = middle;
    }
    return low;
}

}
