#include "engine_support/text/glyphweave_asset_settings.h"

#include "engine/describe/type_builder.h"

namespace Lib::Engine::UI::Glyphweave
{

void GlyphweaveAssetSettings::LanguageSettings::Describe(TypeBuilder<LanguageSettings>& type)
{
    type.Define({FIELD(Language), FIELD(FontAssetRefs)});
}

void GlyphweaveAssetSettings::Describe(TypeBuilder<GlyphweaveAssetSettings>& type)
{
    type.Define<Asset>({FIELD(GWVSettings), FIELD(LangSettings)});
}

}
