#pragma once

#include "engine/assets/ref.h"
#include "engine/base/event_list.h"
#include "engine/device/system_language.h"
#include "engine_support/localization/language_config.h"
#include "engine_support/localization/localization_config.h"

#include <memory>
#include <string>
#include <string_view>
#include <utility>
#include <vector>

namespace Lib::Localization
{

// What stands in a text and what is shown in its place: {"[DAYS]", "5"}.
using NamedParameters = std::vector<std::pair<std::string, std::string>>;

// Gives every text that players read, in their language:
//
//   LocalizeTextWithParams("{{battle.kills}}: [COUNT]", true, {{"[COUNT]", "5"}})
//
// - A key that the language lacks is looked up in the default language. One that is nowhere shows nothing to players
//   and itself in red to developers.
// - A parameter whose name ends in COUNT chooses the plural of all keys of its text: in Russian the text above asks
//   for "battle.kills.many" and never for "battle.kills".
//
// The language is chosen when the config is set. Main thread only.
class LocalizationManager
{
public:
    static constexpr std::string_view NO_KEY_FORMAT_DEV = "<color=red> {0} </color>";
    static constexpr std::string_view NO_KEY_FORMAT_PROD = "";

    // That of the process, made at the first use. None lets the next use make a new one.
    static LocalizationManager& Instance();
    static void SetInstance(std::unique_ptr<LocalizationManager> manager);

    Engine::EventList<> CurrentLanguageChanged;
    int Subscribers() const { return CurrentLanguageChanged.Count(); }

    // Asking too early is an InvalidOperationError.
    LocalizationConfig& Config() const;
    void SetConfig(LocalizationConfig& config);
    bool IsReady() const { return static_cast<bool>(_config); }

    // none until the config is set; a change to none, or to a language without a config, is logged and refused
    LanguageConfig* CurrentLanguageConfig() const { return _currentLanguageConfig.Get(); }
    void SetCurrentLanguageConfig(LanguageConfig* config);
    Engine::SystemLanguage CurrentLanguage() const;
    void SetCurrentLanguage(Engine::SystemLanguage language);
    void SetToDefaultLanguage() { SetCurrentLanguageConfig(Config().DefaultLanguageConfig()); }

    // A blank default stands for the text that marks a missing key.
    std::string LocalizeKey(std::string_view key, std::string_view defaultString, bool logWarning) const;

    std::string LocalizeTextWithParams(std::string_view text, bool logWarning,
                                       const NamedParameters& namedParams = {}) const;

    static std::string WrapKey(std::string_view localizationKey);

    // The keys of a text as they stand in it: "{{battle.kills}}".
    static std::vector<std::string_view> KeysIn(std::string_view text);

private:
    std::string LookUp(std::string_view key, std::string_view defaultString, bool logWarning) const;

    Engine::Ref<LocalizationConfig> _config;
    Engine::Ref<LanguageConfig> _currentLanguageConfig;
};

}
