/*
 * Turns a text with tags into one row of glyphs, measured in parts of the label's size. Set reads
 * the tags, picks a face for each character and hands runs of like characters to the shaper;
 * pictures and line breaks become glyphs without a face. Each glyph keeps the index of its
 * character, through which CharacterOf and LookOf find the letter and its look. FaceFor and
 * EllipsisLike need an open font, which Set makes sure of before it adds a glyph.
 */
#include "engine/ui/text/shaped_text.h"

#include "engine/base/text.h"
#include "engine/render/sprite.h"
#include "engine/ui/canvas/canvas_statistics.h"
#include "engine/ui/text/inert.h"
#include "engine/ui/text/text_registry.h"
#include "engine/ui/text/text_settings.h"
#include "engine/ui/theme.h"

namespace Lib::Engine
{

// no font has it, so each draws its box
static constexpr char32_t noCharacter = 0x10FFFD;

// Accents on accents would climb out of any label.
static constexpr float highestAccent = 0.5f;

// What the shaper gets for a character that a text shows.
static char32_t ForShaper(char32_t character)
{
    // One character goes in and one comes out, so the shaper's indices still fit the marked text.
    // A line break doesn't get this far, as FaceFor gives it no face.
    switch (character)
    {
    case '\t':
    case 0xA0:
        return ' ';
    case '\r':
        return WordJoiner;
    case ReplacementCharacter:
    case MarkedText::PictureCharacter:
        return noCharacter;
    default:
        return character < ' ' ? noCharacter : character;
    }
}

static FontFace* FirstWith(char32_t character, std::span<const Ref<Font>> fonts)
{
    for (auto& font : fonts)
        if (auto* face = font ? font->Face() : nullptr; face && face->Has(character))
            return face;
    return nullptr;
}

bool ShapedText::Set(std::string_view text, const ShapingRules& rules)
{
    if (text == _text && rules == _rules)
        return false;
    _text = text;
    _rules = rules;
    _glyphs.clear();

    const bool hasFont = rules.Letters && rules.Letters->Face();
    // Read even without a font, since Characters() still answers for the text; but then no sprite
    // is looked up.
    _marked.Read(text, rules.Markup, [&](auto name) { return hasFont ? TextRegistry::FindSprite(name) : nullptr; });
    if (!hasFont)
        return true;

    ++CurrentCanvasStatistics().Shapings;
    auto faceAt = [&](std::size_t i) { return FaceFor(_marked.Characters[i], _marked.Looks[i]); };
    const auto& looks = _marked.Looks;
    for (std::size_t first = 0, end = 0; first < looks.size(); first = end)
    {
        end = first + 1;
        auto* face = faceAt(first);
        if (!face)
        {
            AddWithoutFont(first);
            continue;
        }
        // also a colour ends a run: a ligature can have only one
        while (end < looks.size() && looks[end].Scale == looks[first].Scale && looks[end].Tint == looks[first].Tint &&
               faceAt(end) == face)
            ++end;
        AddRun(first, end, *face);
    }
    return true;
}

FontFace* ShapedText::FaceFor(char32_t character, const LetterLook& look) const
{
    if (character == '\n' || look.Picture)
        return nullptr;

    auto* own = _rules.Letters->Face();
    if (look.IsBold && !_rules.Letters->IsBold)
        if (auto bold = Theme::Current().BoldFont; bold && bold->Face())
            own = bold->Face();

    character = ForShaper(character);
    // An invisible character stays with the label's font even if that lacks it, so it doesn't
    // fetch a fallback and split the run.
    if (own->Has(character) || IsInvisible(character))
        return own;
    auto* settings = TextSettings::Installed();
    if (auto* face = settings ? FirstWith(character, settings->FallbackFonts) : nullptr)
        return face;
    const auto& fallbacks = Theme::Current().FallbackFonts;
    if (auto* face = FirstWith(character, fallbacks))
        return face;

    // the fallback's box is a plain one: the title font has a bar code in its place
    auto* plain = FirstWith(' ', fallbacks);
    return plain ? plain : own;
}

void ShapedText::AddRun(std::size_t first, std::size_t end, FontFace& face)
{
    [[clang::no_destroy]] static std::u32string run;
    run.clear();
    for (auto i = first; i < end; ++i)
        run += ForShaper(_marked.Characters[i]);

    const float scale = _marked.Looks[first].Scale;
    // The shaper counts from the start of the run: character 2 of a run that begins at 5 is
    // character 7 of the text.
    for (auto& glyph : face.Shape(run, _rules.IsRightToLeft))
        if (std::abs(glyph.Offset.y) <= highestAccent)
            _glyphs.push_back({{glyph.Index, glyph.Character + static_cast<std::uint32_t>(first), glyph.Advance * scale,
                                glyph.Offset * scale},
                               &face});
}

void ShapedText::AddWithoutFont(std::size_t index)
{
    const auto& look = _marked.Looks[index];
    float width = 0;
    // A picture of 64 by 32 at scale 1 is 1.25 * 64 / 32 = 2.5 wide. A line break, or a picture
    // without height, keeps the width 0 and divides nothing.
    if (const auto size = look.Picture ? look.Picture->Size() : Vector2(0); size.y > 0)
        width = PictureHeight * look.Scale * size.x / size.y;
    _glyphs.push_back({{0, static_cast<std::uint32_t>(index), width, {0, 0}}, nullptr});
}

float ShapedText::CapitalHeight() const
{
    auto* face = _rules.Letters ? _rules.Letters->Face() : nullptr;
    return face ? face->CapitalHeight() : 0;
}

TextGlyph ShapedText::EllipsisLike(const TextGlyph& glyph) const
{
    auto look = LookOf(glyph);
    // With the picture left in, FaceFor would give no face.
    look.Picture = nullptr;
    auto* face = FaceFor(U'…', look);
    const auto shaped = face->Shape(U"…", false)[0];
    // It keeps the character index of that glyph, so LookOf also answers for the ellipsis.
    return {{shaped.Index, glyph.Character, shaped.Advance * look.Scale, {0, 0}}, face};
}

}
