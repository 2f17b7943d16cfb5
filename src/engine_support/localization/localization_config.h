#pragma once

#include "engine/assets/asset.h"
#include "engine/device/system_language.h"
#include "engine_support/localization/translation.h"

#include <cstddef>
#include <cstdint>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

namespace Lib::Localization
{

class LanguageConfig;

// The languages that the game speaks.
class LocalizationConfig : public Engine::Asset
{
public:
    static constexpr std::string_view SUFFIX_ONE = ".one";
    static constexpr std::string_view SUFFIX_FEW = ".few";
    static constexpr std::string_view SUFFIX_MANY = ".many";
    static constexpr std::string_view SUFFIX_OTHER = ".other";

    // A row for tools; the tag is the name of its table.
    struct TranslationKeyValue
    {
        std::string Key;
        std::string Value;
        std::string Tag;

        static TranslationKeyValue FromTranslationRow(const Translation::TranslationRow& row, std::string name)
        {
            return {row.Key, row.Translation, std::move(name)};
        }
    };

    std::vector<LanguageConfig*> LanguagesSettings;

    // It helps out where another language lacks a key.
    LanguageConfig* DefaultLanguageConfig() const { return _defaultLanguage; }
    void SetDefaultLanguageConfig(LanguageConfig* language) { _defaultLanguage = language; }
    Engine::SystemLanguage DefaultLanguage() const;

    bool IsLanguageConfigExists(Engine::SystemLanguage language) const { return GetLanguageConfig(language); }

    // none for a language that the game doesn't speak
    LanguageConfig* GetLanguageConfig(Engine::SystemLanguage language) const;

    // What a key ends with when its text counts something; nothing without a count. The table is the game's own: it
    // differs from the published plural categories, and translations are written for it.
    static std::string_view GetPlural(Engine::SystemLanguage language, std::optional<std::int64_t> count);

    // For tools. They look at the default language and ignore letter case in searches.
    bool IsKeyExists(std::string_view key) const;
    std::vector<TranslationKeyValue> SearchTranslationsByValue(std::string_view value, std::size_t limit) const;
    std::vector<TranslationKeyValue> SearchTranslationsByKey(std::string_view value, std::size_t limit) const;
    // The game never adds keys: `content -importTranslations` does.
    bool ImportNewKey(std::string_view, std::string_view, std::string_view) { return false; }

    static void Describe(Engine::TypeBuilder<LocalizationConfig>& type);

private:
    std::vector<TranslationKeyValue> Search(std::string Translation::TranslationRow::* cell, std::string_view value,
                                            std::size_t limit) const;

    LanguageConfig* _defaultLanguage = nullptr;
};

}
