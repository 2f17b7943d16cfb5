/*
 * Adds the types behind texts, labels and themes to the type table, and hands CheckTexts to the
 * content checks under the words that say what it looks at. TextMaterial is described here too, as
 * an Asset with three fields of its own.
 */
#include "engine/ui/text/register_types.h"

#include "engine/assets/content_checks.h"
#include "engine/describe/type_builder.h"
#include "engine/describe/type_table.h"
#include "engine/ui/text/glyph.h"
#include "engine/ui/text/text_checks.h"
#include "engine/ui/text/text_registry.h"
#include "engine/ui/text/text_settings.h"
#include "engine/ui/text_label.h"
#include "engine/ui/theme.h"

namespace Lib::Engine
{

void RegisterTextTypes(TypeTable& types)
{
    types.Add<Font>();
    types.Add<TextMaterial>();
    types.Add<Theme>();
    types.Add<TextSettings>();
    types.Add<SpriteSheet>();
    types.Add<TextGradient>();
    types.Add<FontStyles>();
    types.Add<TextLabel>();
    types.Add<Glyph>();

    ContentChecks::Add("styles, glyphs and sprites in texts", CheckTexts);
}

void TextMaterial::Describe(TypeBuilder<TextMaterial>& type)
{
    type.Define<Asset>({FIELD(Outline), FIELD(Drop), FIELD(Color)});
}

}
