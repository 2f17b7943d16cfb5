#include "engine/ui/text/register_types.h"

#include "engine/describe/type_builder.h"
#include "engine/describe/type_table.h"
#include "engine/ui/text/text_registry.h"
#include "engine/ui/text/text_settings.h"
#include "engine/ui/theme.h"

namespace Lib::Engine
{

void RegisterTextTypes(TypeTable& types)
{
    types.Add<Font>();
    types.Add<TextMaterial>();
    types.Add<TextStyle>();
    types.Add<Theme>();
    types.Add<TextSettings>();
    types.Add<SpriteSheet>();
    types.Add<TextGradient>();
}

void TextMaterial::Describe(TypeBuilder<TextMaterial>& type)
{
    type.Define<Asset>({FIELD(Outline), FIELD(Drop), FIELD(Color)});
}

}
