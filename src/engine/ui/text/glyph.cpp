#include "engine/ui/text/glyph.h"

#include "engine/base/rect_math.h"
#include "engine/describe/type_builder.h"
#include "engine/ui/text/font_face.h"
#include "engine/ui/text/glyph_mesh.h"
#include "engine/ui/theme.h"

namespace Lib::Engine
{

// the font's strokes are too thin beside the icons
static constexpr float bolder = 0.03f;

void Glyph::FillMesh(MeshBuilder& mesh)
{
    const auto& theme = Theme::Current();
    auto* face = theme.GlyphFont && !_sign.empty() ? theme.GlyphFont->Face() : nullptr;
    if (!face)
        return;

    const auto area = RectOf(*this).LocalRect();
    PlacedGlyph glyph{.Face = face, .Index = face->GlyphNamed(_sign), .Size = std::min(area.Width, area.Height)};
    glyph.Origin = CenterOf(area) - face->MiddleOf(glyph.Index) * glyph.Size;
    const auto material = _textMaterial ? _textMaterial : theme.GlyphMaterial;
    AddGlyphs(mesh, {&glyph, 1}, {.Color = GetColor(), .Material = material.Get(), .Bolder = bolder});
}

void Glyph::Describe(TypeBuilder<Glyph>& type)
{
    type.Define<Graphic>({
        FIELD(_sign, .Json = "glyph", .IsMain = true),
        FIELD(_textMaterial, .Json = "Material"),
    });
}

}
