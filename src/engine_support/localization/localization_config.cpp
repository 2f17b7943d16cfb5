#include "engine_support/localization/localization_config.h"

#include "core/basis/string_extension.h"
#include "engine/base/checked.h"
#include "engine/describe/type_builder.h"
#include "engine_support/importable_config.h"
#include "engine_support/localization/language_config.h"

namespace Lib::Localization
{

using Engine::SystemLanguage;

SystemLanguage LocalizationConfig::DefaultLanguage() const { return Engine::Deref(_defaultLanguage).Language; }

LanguageConfig* LocalizationConfig::GetLanguageConfig(SystemLanguage language) const
{
    for (auto* config : LanguagesSettings)
        if (config && config->Language == language)
            return config;
    return nullptr;
}

static std::string_view PolishPlural(std::int64_t count)
{
    auto tens = count % 100;
    if (count == 1)
        return LocalizationConfig::SUFFIX_ONE;
    if (count % 10 >= 2 && count % 10 <= 4 && !(tens >= 12 && tens <= 14) && !(tens >= 22 && tens <= 24))
        return LocalizationConfig::SUFFIX_FEW;
    return LocalizationConfig::SUFFIX_OTHER;
}

static std::string_view RussianPlural(std::int64_t count)
{
    auto ones = count % 10, tens = count % 100;
    if (count == 1)
        return LocalizationConfig::SUFFIX_ONE;
    if (ones == 0 || ones >= 5 || (tens >= 11 && tens <= 14))
        return LocalizationConfig::SUFFIX_MANY;
    if (ones >= 2)
        return LocalizationConfig::SUFFIX_FEW;
    return LocalizationConfig::SUFFIX_OTHER; // 21, 31, 101, and all below zero
}

std::string_view LocalizationConfig::GetPlural(SystemLanguage language, std::optional<std::int64_t> count)
{
    if (!count)
        return "";
    switch (language)
    {
    case SystemLanguage::English:
    case SystemLanguage::French:
        return *count == 0 || *count == 1 ? SUFFIX_ONE : SUFFIX_OTHER;
    case SystemLanguage::Polish:
        return PolishPlural(*count);
    case SystemLanguage::Russian:
        return RussianPlural(*count);
    default:
        return SUFFIX_OTHER;
    }
}

bool LocalizationConfig::IsKeyExists(std::string_view key) const
{
    for (auto* table : Engine::Deref(_defaultLanguage).Translations())
        if (table && table->GetDataByKey(key))
            return true;
    return false;
}

std::vector<LocalizationConfig::TranslationKeyValue>
LocalizationConfig::SearchTranslationsByValue(std::string_view value, std::size_t limit) const
{
    return Search(&Translation::TranslationRow::Translation, value, limit);
}

std::vector<LocalizationConfig::TranslationKeyValue>
LocalizationConfig::SearchTranslationsByKey(std::string_view value, std::size_t limit) const
{
    return Search(&Translation::TranslationRow::Key, value, limit);
}

std::vector<LocalizationConfig::TranslationKeyValue>
LocalizationConfig::Search(std::string Translation::TranslationRow::* cell, std::string_view value,
                           std::size_t limit) const
{
    std::vector<TranslationKeyValue> found;
    for (auto* table : Engine::Deref(_defaultLanguage).Translations())
    {
        if (!table)
            continue;
        for (auto& row : table->Content())
        {
            if (found.size() == limit)
                return found;
            if (Basis::ContainsIgnoreCase(row.*cell, value))
                found.push_back(TranslationKeyValue::FromTranslationRow(row, table->Name()));
        }
    }
    return found;
}

void LocalizationConfig::Describe(Engine::TypeBuilder<LocalizationConfig>& type)
{
    type.Define<Engine::Asset, Mechanic::IImportableConfig>({FIELD(LanguagesSettings), FIELD(_defaultLanguage)});
}

}
