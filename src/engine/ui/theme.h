#pragma once

#include "engine/assets/palette.h"
#include "engine/assets/ref.h"
#include "engine/ui/text/font.h"
#include "engine/ui/text/text_material.h"

#include <vector>

namespace Lib::Engine
{

// How a kind of text is set. Sizes are units.
struct TextStyle
{
    Ref<Engine::Font> Font;
    float Size = 32;
    float MinSize = 22; // down to here it shrinks to fit
    bool Wrap = false;
    bool Upper = false;
    Engine::Color Color = Engine::Color::White();
    Ref<TextMaterial> Material; // none: flat

    static void Describe(TypeBuilder<TextStyle>& type);
};

// content/Theme.asset: the colours and letters that all screens share.
class Theme : public Palette
{
public:
    Map<std::string, TextStyle> Styles;

    Ref<Font> BoldFont;  // stands for the fonts that are not bold already
    Ref<Font> GlyphFont; // of the class Glyph
    Ref<TextMaterial> GlyphMaterial;
    std::vector<Ref<Font>> FallbackFonts;
    std::string Icons; // the folder of the sprites that texts name

    // An empty one when the content has none.
    static const Theme& Current();

    // "gold", "gold/40". An unknown name is an ArgumentError.
    static Engine::Color Color(std::string_view name);

    static void Describe(TypeBuilder<Theme>& type);
};

}
