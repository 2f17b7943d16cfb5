#pragma once

#include "engine/assets/asset.h"
#include "engine/device/system_language.h"

#include <string>
#include <string_view>
#include <vector>

namespace Lib::Localization
{

class Translation;

// All texts in one language.
class LanguageConfig : public Engine::Asset
{
public:
    Engine::SystemLanguage Language = Engine::SystemLanguage::Unknown;
    // where its translators' files are read back from
    std::string TranslationFolder;

    // The first table that has a key decides.
    const std::vector<Translation*>& Translations() const { return _csvContentCollection; }
    void SetTranslations(std::vector<Translation*> tables) { _csvContentCollection = std::move(tables); }

    // None when no table has the key. An empty translation is one too, when that is what the table says.
    const std::string* FindTranslation(std::string_view key) const;
    std::string GetTranslation(std::string_view key, std::string_view defaultString, bool logWarning) const;

    static void Describe(Engine::TypeBuilder<LanguageConfig>& type);

private:
    std::vector<Translation*> _csvContentCollection;
};

}
