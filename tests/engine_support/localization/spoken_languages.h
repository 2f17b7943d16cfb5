#pragma once

#include "core/basis/process_services.h"
#include "engine/device/register_types.h"
#include "engine/render/register_types.h"
#include "engine/ui/register_types.h"
#include "engine_support/localization/language_config.h"
#include "engine_support/localization/localization_manager.h"
#include "engine_support/register_types.h"
#include "tests/core/core_types.h"

// A game that speaks English and Russian, with one table of texts each. No language is chosen yet.
class SpokenLanguages
{
public:
    SpokenLanguages()
    {
        using namespace Lib::Engine;
        AddCoreTypes();
        RegisterDeviceTypes(Types());
        RegisterRenderTypes(Types());
        RegisterUiTypes(Types());
        RegisterEngineSupportTypes(Types());
        Types().Seal();

        Lib::Localization::LocalizationManager::SetInstance(nullptr);
        Lib::Basis::ProcessServices::Instance().IsReleaseBuild = [] { return false; };

        _english.Language = SystemLanguage::English;
        _english.SetTranslations({&English});
        _russian.Language = SystemLanguage::Russian;
        _russian.SetTranslations({nullptr, &Russian});
        _config.LanguagesSettings = {&_english, &_russian};
        _config.SetDefaultLanguageConfig(&_english);
    }
    ~SpokenLanguages() { Lib::Localization::LocalizationManager::SetInstance(nullptr); }
    SpokenLanguages(const SpokenLanguages&) = delete;
    SpokenLanguages& operator=(const SpokenLanguages&) = delete;

    void Choose(Lib::Engine::SystemLanguage language)
    {
        auto& manager = Lib::Localization::LocalizationManager::Instance();
        manager.SetConfig(_config);
        manager.SetCurrentLanguage(language);
    }

    Lib::Localization::Translation English, Russian;

private:
    Lib::Localization::LanguageConfig _english, _russian;
    Lib::Localization::LocalizationConfig _config;
};
