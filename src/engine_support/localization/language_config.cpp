#include "engine_support/localization/language_config.h"

#include "engine/base/engine_log.h"
#include "engine/describe/type_builder.h"
#include "engine_support/importable_config.h"
#include "engine_support/localization/translation.h"

namespace Lib::Localization
{

const std::string* LanguageConfig::FindTranslation(std::string_view key) const
{
    for (auto* table : _csvContentCollection)
        if (auto* translation = table ? table->GetDataByKey(key) : nullptr)
            return translation;
    return nullptr;
}

std::string LanguageConfig::GetTranslation(std::string_view key, std::string_view defaultString, bool logWarning) const
{
    if (auto* translation = FindTranslation(key))
        return *translation;

    if (logWarning)
        Engine::EngineLog::Warning("Language {0} can't find value by given key {1}. Returning default: {2}", Language,
                                   key, defaultString);
    return std::string(defaultString);
}

void LanguageConfig::Describe(Engine::TypeBuilder<LanguageConfig>& type)
{
    type.Define<Engine::Asset, Mechanic::IImportableConfig>(
        {FIELD(Language), FIELD(TranslationFolder), FIELD(_csvContentCollection)});
}

}
