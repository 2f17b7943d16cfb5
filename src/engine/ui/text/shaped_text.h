#pragma once

#include "engine/ui/text/font_face.h"
#include "engine/ui/text/markup.h"

#include <span>

namespace Lib::Engine
{

class Font;

// What decides the glyphs of a text, whatever its size and rectangle.
struct ShapingRules
{
    Font* Letters = nullptr; // without an open one there are no glyphs
    MarkupRules Markup;
    bool IsRightToLeft = false;

    bool operator==(const ShapingRules&) const = default;
};

// Measures are parts of the label's size.
struct TextGlyph : ShapedGlyph
{
    FontFace* Face; // none for a picture and for a line break
};

// A text as one endless row of glyphs.
class ShapedText
{
public:
    static constexpr float PictureHeight = 1.25f;

    // Answers whether it is another text now. The same one costs a comparison.
    bool Set(std::string_view text, const ShapingRules& rules);

    std::span<const TextGlyph> Glyphs() const { return _glyphs; }
    const std::u32string& Characters() const { return _marked.Characters; }
    char32_t CharacterOf(const TextGlyph& glyph) const { return _marked.Characters[glyph.Character]; }
    const LetterLook& LookOf(const TextGlyph& glyph) const { return _marked.Looks[glyph.Character]; }

    bool IsRightToLeft() const { return _rules.IsRightToLeft; }
    float CapitalHeight() const;

    // "…" in the look of that glyph
    TextGlyph EllipsisLike(const TextGlyph& glyph) const;

private:
    FontFace* FaceFor(char32_t character, const LetterLook& look) const;
    void AddRun(std::size_t first, std::size_t end, FontFace& face);
    void AddWithoutFont(std::size_t index);

    std::string _text;
    ShapingRules _rules;
    MarkedText _marked;
    std::vector<TextGlyph> _glyphs;
};

}
