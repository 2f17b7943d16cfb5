#pragma once

#include "engine/base/vectors.h"

#include <cstdint>
#include <memory>
#include <span>
#include <string>
#include <vector>

namespace Lib::Engine
{

// One glyph of a shaped run. Measures are parts of the font size.
struct ShapedGlyph
{
    std::uint32_t Index;     // in its font
    std::uint32_t Character; // the first one of the run that it stands for
    float Advance;
    Vector2 Offset;
};

// How a glyph is to be drawn, in pixels.
struct GlyphPen
{
    float Size = 0;
    float Shift = 0;  // to the right, less than 1
    float Bolder = 0; // the shape grows so far on all sides
    int Drop = 0;     // and is drawn once more, so much lower

    bool operator==(const GlyphPen&) const = default;
};

// The coverage of a glyph's pixels, row by row from the bottom.
struct GlyphPicture
{
    int Left = 0; // from its origin on the baseline
    int Bottom = 0;
    int Width = 0;
    int Height = 0;
    std::vector<std::uint8_t> Coverage;
};

// An open font file. Shapes are the same at every size, so a text is shaped once and fitted by arithmetic.
class FontFace
{
public:
    // The box that stands for what a font lacks.
    static constexpr std::uint32_t Box = 0;

    // Bytes that are no font are a FormatError.
    explicit FontFace(std::string bytes);
    ~FontFace();

    // No two faces of a process have the same.
    std::uint32_t Number() const { return _number; }

    bool Has(char32_t character) const;

    // as a part of the font size
    float CapitalHeight() const { return _capitalHeight; }

    // With kerning, and with lining digits of equal width. In the order of the characters; valid until the next call.
    std::span<const ShapedGlyph> Shape(std::u32string_view run, bool isRightToLeft);

    // the box for an unknown name
    std::uint32_t GlyphNamed(const std::string& name) const;
    std::vector<std::string> GlyphNames() const;

    // the middle of a glyph's ink, from its origin, in parts of the font size
    Vector2 MiddleOf(std::uint32_t glyph) const;

    // Valid until the next call. Empty for a blank.
    const GlyphPicture& Draw(std::uint32_t glyph, const GlyphPen& pen);

private:
    struct Libraries;

    std::string _bytes;
    std::unique_ptr<Libraries> _open;
    std::uint32_t _number;
    float _perUnit = 0;
    float _capitalHeight = 0.7f;
    std::vector<ShapedGlyph> _shaped;
    GlyphPicture _picture;
};

}
