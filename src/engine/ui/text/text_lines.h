#pragma once

#include "engine/ui/text/shaped_text.h"

#include <optional>
#include <vector>

namespace Lib::Engine
{

// Measures are parts of the label's size.
struct TextLine
{
    std::size_t First = 0; // glyphs, without the blanks at its end
    std::size_t End = 0;
    float Width = 0; // with the ellipsis
    float Top = 0;   // below the first line's
    float Scale = 1; // of its largest letter
    std::optional<TextGlyph> Ellipsis;

    float Height() const;
    float Bottom() const { return Top + Height(); }
};

// The room for a text, in units.
struct TextRoom
{
    float Width = 0;
    float Height = 0;
    float Size = 0;
    float MinSize = 0;
    bool Wraps = false;

    bool operator==(const TextRoom&) const = default;
};

// Breaks a shaped text into lines, and finds the size at which they fit.
//
// - Lines break at line breaks. Those that wrap also break after blanks and hyphens, and inside a word only when it is
//   wider than the room.
// - The size is the largest whole one at which all fits with no word broken, or else the least. What doesn't fit even
//   then is cut, and ends in "…".
class TextLines
{
public:
    static constexpr float Distance = 1.2f;

    void Fit(const ShapedText& text, const TextRoom& room);

    std::span<const TextLine> Lines() const { return _lines; }

    // in units
    float Size() const { return _size; }
    float Width() const;
    float Height() const { return _lines.empty() ? 0 : _lines.back().Bottom() * _size; }

    bool HasBrokenWord() const { return _hasBrokenWord; }
    bool IsCut() const { return _isCut; }

private:
    void Break(const ShapedText& text, float width);
    std::size_t EndOfLine(const ShapedText& text, std::size_t first, float width);
    void Cut(const ShapedText& text, float width, float height);

    std::vector<TextLine> _lines;
    float _size = 0;
    bool _hasBrokenWord = false;
    bool _isCut = false;
};

}
