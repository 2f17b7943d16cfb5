/*
 * Gives access to the theme in use and describes its fields for loading. The theme is the current
 * Palette, if that is a Theme; colours are found through the palette's own lookup.
 */
#include "engine/ui/theme.h"

#include "engine/base/error.h"
#include "engine/base/format.h"
#include "engine/describe/type_builder.h"

namespace Lib::Engine
{

const Theme& Theme::Current()
{
    if (auto* theme = dynamic_cast<const Theme*>(Palette::Current()))
        return *theme;
    // Reached when there is no palette or it is no Theme. It is never destroyed, so references to
    // it hold even during exit.
    [[clang::no_destroy]] static const Theme empty;
    return empty;
}

Color Theme::Color(std::string_view name)
{
    if (auto color = Find(name))
        return *color;
    throw ArgumentError(Format("The theme has no colour {0}.", name), "name");
}

void TextStyle::Describe(TypeBuilder<TextStyle>& type)
{
    type.Define({FIELD(Font), FIELD(Size), FIELD(MinSize), FIELD(Wrap), FIELD(Upper), FIELD(Color), FIELD(Material)});
}

void Theme::Describe(TypeBuilder<Theme>& type)
{
    type.Define<Palette>({
        FIELD(Styles),
        FIELD(BoldFont),
        FIELD(GlyphFont),
        FIELD(GlyphMaterial),
        FIELD(FallbackFonts),
        FIELD(Icons),
    });
}

}
