/*
 * Breaks a row of glyphs into lines and lowers the size until they fit the room. Fit tries a size
 * with Break, which asks EndOfLine for each end and LineOf for the measures; at the least size Cut
 * drops lines and shortens what is left. Measures of lines are parts of the size, so Fit divides
 * the room by the size before it passes it on, and Width and Height multiply by it again.
 */
#include "engine/ui/text/text_lines.h"

#include <algorithm>
#include <cmath>

namespace Lib::Engine
{

namespace
{

// In units: a label of exactly its preferred size must not shrink for a rounding error.
constexpr float slack = 0.02f;

bool IsBlank(char32_t character)
{
    return character == ' ' || character == '\t' || character == '\r' || character == '\n' || character == 0x200B;
}

bool IsHyphen(char32_t character) { return character == '-' || character == U'‐' || character == U'–'; }

bool MayBreakBefore(const std::u32string& characters, std::size_t index)
{
    // A blank gives no break before itself and so stays at the end of the upper line. In "-5" the
    // hyphen has a blank or nothing before it, so no break follows it, while "well-known" may
    // break before the k.
    if (index == 0 || IsBlank(characters[index]))
        return false;
    // a minus sign stays with its number
    return IsBlank(characters[index - 1]) ||
           (IsHyphen(characters[index - 1]) && index > 1 && !IsBlank(characters[index - 2]));
}

void DropEndingBlanks(const ShapedText& text, TextLine& line)
{
    while (line.End > line.First && IsBlank(text.CharacterOf(text.Glyphs()[line.End - 1])))
        line.Width -= text.Glyphs()[--line.End].Advance;
}

TextLine LineOf(const ShapedText& text, std::size_t first, std::size_t end)
{
    TextLine line{.First = first, .End = end, .Scale = first < end ? 0.0f : 1.0f, .Ellipsis = {}};
    for (auto& glyph : text.Glyphs().subspan(first, end - first))
    {
        line.Width += glyph.Advance;
        line.Scale = std::max(line.Scale, text.LookOf(glyph).Scale);
    }
    DropEndingBlanks(text, line);
    return line;
}

void EndInEllipsis(const ShapedText& text, TextLine& line, float width)
{
    const auto glyphs = text.Glyphs();
    // A line that has lost all its glyphs takes the look of its first one.
    auto ellipsis = [&] { return text.EllipsisLike(glyphs[std::max(line.End, line.First + 1) - 1]); };
    auto shortenTo = [&](float most) {
        while (line.End > line.First && line.Width > most)
            line.Width -= glyphs[--line.End].Advance;
    };
    // it looks like the last letter that can be seen
    shortenTo(width);
    // With room for 3, letters of 0.5 and a sign of 1, eight letters become six, then four, and
    // the sign brings the width back to 3.
    const auto sign = ellipsis();
    shortenTo(width - sign.Advance);
    DropEndingBlanks(text, line);
    if (sign.Advance > width)
        return;
    line.Ellipsis = sign;
    line.Width += sign.Advance;
}

}

float TextLine::Height() const { return TextLines::Distance * Scale; }

float TextLines::Width() const
{
    return _lines.empty() ? 0 : std::ranges::max(_lines, {}, &TextLine::Width).Width * _size;
}

void TextLines::Fit(const ShapedText& text, const TextRoom& room)
{
    const float width = room.Width + slack;
    const float height = room.Height + slack;
    _isCut = false;
    // From 20.5 the next sizes are 20 and 19, and so on down to MinSize, where what doesn't fit is
    // cut.
    for (_size = room.Size;; _size = std::max(std::ceil(_size) - 1, room.MinSize))
    {
        Break(text, room.Wraps ? width / _size : INFINITY);
        if (!_hasBrokenWord && Width() <= width && Height() <= height)
            return;
        if (_size <= room.MinSize)
            return Cut(text, width / _size, height / _size);
    }
}

void TextLines::Break(const ShapedText& text, float width)
{
    _lines.clear();
    _hasBrokenWord = false;
    const auto glyphs = text.Glyphs();
    for (std::size_t first = 0, end = 0; first < glyphs.size(); first = end)
    {
        end = EndOfLine(text, first, width);
        auto line = LineOf(text, first, end);
        if (!_lines.empty())
        {
            // from middle to middle; a tag at the end of the upper line counts in that line's own size
            const auto& upper = _lines.back();
            const float asked = text.LookOf(glyphs[first - 1]).LineHeight;
            // Two lines of height 1.2 with a tag of 240% lie 1.2 * 2.4 = 2.88 apart. Without a
            // tag, heights of 1.2 and 2.4 give 1.8, which puts the lower line's top right at the
            // upper one's bottom.
            const float distance = asked > 0 ? upper.Height() * asked : (upper.Height() + line.Height()) / 2;
            // A small factor can't lift a line above the top of the one before it.
            line.Top = std::max(upper.Top + upper.Height() / 2 + distance - line.Height() / 2, upper.Top);
        }
        _lines.push_back(line);
    }
}

// Where the next line begins. Each line takes at least one character.
std::size_t TextLines::EndOfLine(const ShapedText& text, std::size_t first, float width)
{
    const auto glyphs = text.Glyphs();
    // While this equals first, the line has no place to break yet.
    std::size_t word = first;
    float used = 0;
    for (auto i = first; i < glyphs.size(); ++i)
    {
        const auto character = text.CharacterOf(glyphs[i]);
        if (character == '\n')
            return i + 1;
        used += glyphs[i].Advance;

        // an accent stays with its letter
        if (i == first || glyphs[i].Character == glyphs[i - 1].Character)
            continue;
        if (MayBreakBefore(text.Characters(), glyphs[i].Character))
            word = i;
        // Blanks may run past the width, since LineOf drops them from the end.
        if (used <= width || IsBlank(character))
            continue;

        _hasBrokenWord |= word == first;
        return word == first ? i : word;
    }
    return glyphs.size();
}

void TextLines::Cut(const ShapedText& text, float width, float height)
{
    if (_lines.empty())
        return;

    // a single line may do without the room above and below its capitals
    const auto count = _lines.size();
    const bool showsFirst = text.CapitalHeight() * _lines[0].Scale <= height;
    const auto tooLow =
        std::find_if(_lines.begin() + 1, _lines.end(), [&](auto& line) { return line.Bottom() > height; });
    _lines.erase(showsFirst ? tooLow : _lines.begin(), _lines.end());
    const bool hasLostLines = _lines.size() < count;

    _isCut = hasLostLines;
    // The last line left gets the ellipsis even if it is narrow enough, as it stands for the lines
    // that were dropped.
    for (auto& line : _lines)
        if (line.Width > width || (hasLostLines && &line == &_lines.back()))
        {
            EndInEllipsis(text, line, width);
            _isCut = true;
        }
}

}
