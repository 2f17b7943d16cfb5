/*
 * Opens a font from its bytes with two libraries: HarfBuzz turns runs of characters into glyphs
 * and advances, and FreeType draws single glyphs into pictures. Shaping and MiddleOf answer in
 * parts of the font's em, so they hold for any size, while Draw works in pixels. Shape and Draw
 * return buffers of the face, which the next call of the same method overwrites.
 */
#include "engine/ui/text/font_face.h"

#include "engine/base/error.h"
#include "engine/base/numbers.h"

#include <algorithm>
#include <freetype/freetype.h>
#include <freetype/ftglyph.h>
#include <freetype/ftoutln.h>
#include <freetype/ftstroke.h>
#include <harfbuzz/hb.h>

namespace Lib::Engine
{

namespace
{

template <class T, auto Free>
using Owned = std::unique_ptr<T, decltype([](T* object) { Free(object); })>;

std::uint32_t lastNumber = 0;

// FreeType counts in 64ths of a pixel.
FT_Pos ToFixed(float pixels) { return RoundTo<FT_Pos>(pixels * 64); }

// Adds a bitmap to the picture, so many rows above its lowest one.
void Stamp(GlyphPicture& picture, const FT_Bitmap& bitmap, int lift)
{
    // FreeType's rows are read as running from the top, while the picture's run from the bottom.
    // Of 10 rows with a lift of 2, row 9 goes to the picture's row 2. Where two stamps overlap the
    // stronger coverage stays. The picture must be as wide as the bitmap and have at least rows +
    // lift rows.
    const int rows = static_cast<int>(bitmap.rows);
    for (int y = 0; y < rows; ++y)
    {
        const auto* from = bitmap.buffer + (rows - 1 - y) * bitmap.pitch;
        auto* to = picture.Coverage.data() + (y + lift) * picture.Width;
        for (int x = 0; x < picture.Width; ++x)
            to[x] = std::max(to[x], from[x]);
    }
}

}

// Members are destroyed in reverse order, and FreeType must stay first: its library has to outlive
// the face and the stroker made from it.
struct FontFace::Libraries
{
    Owned<FT_LibraryRec_, FT_Done_FreeType> FreeType;
    Owned<FT_FaceRec_, FT_Done_Face> Face;
    Owned<FT_StrokerRec_, FT_Stroker_Done> Stroker;
    Owned<hb_font_t, hb_font_destroy> Shaper;
    Owned<hb_buffer_t, hb_buffer_destroy> Buffer;
};

// Neither library copies the font's bytes, so _bytes must stay unchanged for as long as the face
// is open.
FontFace::FontFace(std::string bytes)
    : _bytes(std::move(bytes)),
      _open(std::make_unique<Libraries>()),
      _number(++lastNumber)
{
    FT_Library library = nullptr;
    FT_Face face = nullptr;
    FT_Stroker stroker = nullptr;
    const bool isOpen = FT_Init_FreeType(&library) == 0 &&
                        FT_New_Memory_Face(library, reinterpret_cast<const FT_Byte*>(_bytes.data()),
                                           static_cast<FT_Long>(_bytes.size()), 0, &face) == 0 &&
                        FT_Stroker_New(library, &stroker) == 0;
    // Owned before the check, so that the exception frees whatever was opened.
    _open->FreeType.reset(library);
    _open->Face.reset(face);
    _open->Stroker.reset(stroker);
    if (!isOpen || !FT_IS_SCALABLE(face))
        throw FormatError("It is no font of outlines.");

    const Owned<hb_blob_t, hb_blob_destroy> blob(
        hb_blob_create(_bytes.data(), static_cast<unsigned>(_bytes.size()), HB_MEMORY_MODE_READONLY, nullptr, nullptr));
    // The blob and the table face may go at the end of the constructor, as the shaper holds its
    // own references.
    const Owned<hb_face_t, hb_face_destroy> tables(hb_face_create(blob.get(), 0));
    _open->Shaper.reset(hb_font_create(tables.get()));
    _open->Buffer.reset(hb_buffer_create());
    _perUnit = 1.0f / static_cast<float>(hb_face_get_upem(tables.get()));

    // H stands on the baseline, so twice its middle is its height: with a top at 1400 of 2000
    // units the middle is 0.35 and the height 0.7.
    if (const auto capital = FT_Get_Char_Index(face, 'H'); capital != Box)
        _capitalHeight = 2 * MiddleOf(capital).y;
}

FontFace::~FontFace() = default;

bool FontFace::Has(char32_t character) const
{
    hb_codepoint_t glyph = Box;
    // A character that is mapped to the box counts as missing.
    return hb_font_get_nominal_glyph(_open->Shaper.get(), character, &glyph) && glyph != Box;
}

std::span<const ShapedGlyph> FontFace::Shape(std::u32string_view run, bool isRightToLeft)
{
    // Lining digits of equal width, so that a number keeps its width when its digits change.
    static constexpr hb_feature_t features[] = {
        {HB_TAG('l', 'n', 'u', 'm'), 1, HB_FEATURE_GLOBAL_START, HB_FEATURE_GLOBAL_END},
        {HB_TAG('t', 'n', 'u', 'm'), 1, HB_FEATURE_GLOBAL_START, HB_FEATURE_GLOBAL_END},
    };
    auto* buffer = _open->Buffer.get();
    const auto length = static_cast<int>(run.size());
    // This also clears direction, language and script, which is why they are set for each run.
    hb_buffer_clear_contents(buffer);
    hb_buffer_add_utf32(buffer, reinterpret_cast<const std::uint32_t*>(run.data()), length, 0, length);
    hb_buffer_set_direction(buffer, isRightToLeft ? HB_DIRECTION_RTL : HB_DIRECTION_LTR);
    // not the machine's language: letters look the same everywhere
    hb_buffer_set_language(buffer, hb_language_from_string("und", -1));
    // Fills in only what is still unset, here the script.
    hb_buffer_guess_segment_properties(buffer);
    hb_shape(_open->Shaper.get(), buffer, features, std::size(features));
    // HarfBuzz gives such runs from left to right as seen, and reversing them restores the reading
    // order.
    if (isRightToLeft)
        hb_buffer_reverse(buffer);

    unsigned count = 0;
    const auto* glyphs = hb_buffer_get_glyph_infos(buffer, &count);
    const auto* places = hb_buffer_get_glyph_positions(buffer, &count);
    _shaped.clear();
    // The cluster is the index in the run of the first character that a glyph stands for. After a
    // ligature of two characters at 0 the next glyph has 2.
    for (unsigned i = 0; i < count; ++i)
        _shaped.push_back({glyphs[i].codepoint, glyphs[i].cluster, static_cast<float>(places[i].x_advance) * _perUnit,
                           Vector2(places[i].x_offset, places[i].y_offset) * _perUnit});
    return _shaped;
}

std::uint32_t FontFace::GlyphNamed(const std::string& name) const
{
    // 0 if the font has no glyph of this name.
    return FT_Get_Name_Index(_open->Face.get(), name.c_str());
}

std::vector<std::string> FontFace::GlyphNames() const
{
    std::vector<std::string> names;
    std::array<char, 64> name{};
    for (FT_UInt glyph = Box + 1; glyph < _open->Face->num_glyphs; ++glyph)
        if (FT_Get_Glyph_Name(_open->Face.get(), glyph, name.data(), name.size()) == 0)
            names.emplace_back(name.data());
    return names;
}

Vector2 FontFace::MiddleOf(std::uint32_t glyph) const
{
    auto* face = _open->Face.get();
    FT_BBox box{};
    // Unscaled, so the box is in font units. A glyph that can't be loaded leaves it empty, and the
    // middle is then 0.
    if (FT_Load_Glyph(face, glyph, FT_LOAD_NO_SCALE) == 0)
        FT_Outline_Get_CBox(&face->glyph->outline, &box);
    return Vector2(box.xMin + box.xMax, box.yMin + box.yMax) * (_perUnit / 2);
}

const GlyphPicture& FontFace::Draw(std::uint32_t glyph, const GlyphPen& pen)
{
    // Emptied first: a failure, or a glyph without ink such as a space, returns a picture of size
    // 0.
    _picture.Width = _picture.Height = 0;
    _picture.Coverage.clear();

    // light hinting moves points only up and down: edges get sharp and widths stay those of the shaping
    auto* face = _open->Face.get();
    FT_Glyph shape = nullptr;
    // At 72 dots per inch a point is a pixel, so the pen's size counts as pixels.
    if (FT_Set_Char_Size(face, 0, ToFixed(pen.Size), 72, 72) != 0 ||
        FT_Load_Glyph(face, glyph, FT_LOAD_NO_BITMAP | FT_LOAD_TARGET_LIGHT) != 0 ||
        FT_Get_Glyph(face->glyph, &shape) != 0)
        return _picture;

    if (pen.Bolder > 0)
    {
        FT_Stroker_Set(_open->Stroker.get(), ToFixed(pen.Bolder), FT_STROKER_LINECAP_ROUND, FT_STROKER_LINEJOIN_ROUND,
                       0);
        // Replaces the shape by its outer border, which lies Bolder pixels further out on every
        // side.
        FT_Glyph_StrokeBorder(&shape, _open->Stroker.get(), false, true);
    }
    FT_Vector origin{ToFixed(pen.Shift), 0};
    const bool isDrawn = FT_Glyph_To_Bitmap(&shape, FT_RENDER_MODE_NORMAL, &origin, true) == 0;
    // Taken over only now, because stroking and rendering replace the pointer. If rendering fails
    // it is still the outline, which needs freeing too.
    const Owned<FT_GlyphRec_, FT_Done_Glyph> owner(shape);
    const auto* drawn = reinterpret_cast<FT_BitmapGlyph>(shape);
    if (!isDrawn || drawn->bitmap.rows == 0 || drawn->bitmap.width == 0)
        return _picture;

    _picture.Width = static_cast<int>(drawn->bitmap.width);
    // A drop adds rows below. A bitmap of 10 rows with its top at 8 and a drop of 2 gives a height
    // of 12 and a bottom of -4. The glyph is stamped 2 rows up, at its own place, and once more at
    // the bottom.
    _picture.Height = static_cast<int>(drawn->bitmap.rows) + pen.Drop;
    _picture.Left = drawn->left;
    _picture.Bottom = drawn->top - _picture.Height;
    _picture.Coverage.resize(static_cast<std::size_t>(_picture.Width * _picture.Height));
    Stamp(_picture, drawn->bitmap, pen.Drop);
    if (pen.Drop > 0)
        Stamp(_picture, drawn->bitmap, 0);
    return _picture;
}

}
