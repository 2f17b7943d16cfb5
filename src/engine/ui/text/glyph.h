#pragma once

#include "engine/ui/canvas/graphic.h"
#include "engine/ui/text/text_material.h"

#include <string>

namespace Lib::Engine
{

// A plain sign of the theme's glyph font, as "close". Its size is the shorter side of its rectangle.
class Glyph final : public Graphic
{
public:
    const std::string& Sign() const { return _sign; }

    static void Describe(TypeBuilder<Glyph>& type);

private:
    void FillMesh(MeshBuilder& mesh) override;

    std::string _sign;
    Ref<TextMaterial> _textMaterial; // none: the theme's for glyphs
};

}
