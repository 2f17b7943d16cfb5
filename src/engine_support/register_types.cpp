#include "engine_support/register_types.h"

#include "engine/describe/type_table.h"
#include "engine_support/localization/language_config.h"
#include "engine_support/localization/localization_config.h"
#include "engine_support/localization/localized_glyphweave_component.h"
#include "engine_support/localization/translation.h"
#include "engine_support/prefs/storable_per_guid_keystash_singleton.h"

namespace Lib::Engine
{

void RegisterEngineSupportTypes(TypeTable& types)
{
    types.Add<Prefs::UserStamps>();

    types.Add<Localization::Translation::TranslationRow>();
    types.Add<Localization::Translation>();
    types.Add<Localization::LanguageConfig>();
    types.Add<Localization::LocalizationConfig>();
    types.Add<Localization::LocalizedComponent>();
    types.Add<Localization::LocalizedGlyphweaveComponent>();
}

}
