#include "engine_support/localization/localization_manager.h"

#include "core/basis/process_services.h"
#include "core/basis/string_extension.h"
#include "core/logging/debug_logger.h"
#include "engine/base/text.h"

#include <algorithm>
#include <cstdint>
#include <optional>

namespace Lib::Localization
{

using namespace Engine;
using Logging::DebugLogger;

static constexpr std::string_view LogTag = "Lib.Localization.LocalizationManager";

static std::unique_ptr<LocalizationManager> instance;

LocalizationManager& LocalizationManager::Instance()
{
    if (!instance)
        instance = std::make_unique<LocalizationManager>();
    return *instance;
}

void LocalizationManager::SetInstance(std::unique_ptr<LocalizationManager> manager) { instance = std::move(manager); }

LocalizationConfig& LocalizationManager::Config() const
{
    if (!_config)
        throw InvalidOperationError("Attempt to read LocalizationConfig before it's available!");
    return *_config;
}

void LocalizationManager::SetConfig(LocalizationConfig& config)
{
    _config = &config;
    if (_currentLanguageConfig)
        return;
    auto* ofDevice = config.GetLanguageConfig(DeviceLanguage());
    SetCurrentLanguageConfig(ofDevice ? ofDevice : config.DefaultLanguageConfig());
}

void LocalizationManager::SetCurrentLanguageConfig(LanguageConfig* config)
{
    if (!config)
        return DebugLogger::LogError(LogTag, "Attempt to set a null LanguageConfig.");
    if (_currentLanguageConfig == config)
        return;
    _currentLanguageConfig = config;
    CurrentLanguageChanged.Raise();
}

SystemLanguage LocalizationManager::CurrentLanguage() const { return _currentLanguageConfig->Language; }

void LocalizationManager::SetCurrentLanguage(SystemLanguage language)
{
    auto* config = Config().GetLanguageConfig(language);
    if (!config)
        return DebugLogger::LogError(
            LogTag, Format("Attempt to set language that isn't configured in {0}: {1}", "LocalizationConfig", language),
            _config.Get());
    SetCurrentLanguageConfig(config);
}

std::string LocalizationManager::WrapKey(std::string_view localizationKey) { return Basis::WrapKey(localizationKey); }

// What is shown in place of a key that no language has.
static std::string MissingText(std::string_view key)
{
    bool isRelease = Basis::ProcessServices::Instance().IsReleaseBuild();
    return Format(isRelease ? LocalizationManager::NO_KEY_FORMAT_PROD : LocalizationManager::NO_KEY_FORMAT_DEV, key);
}

std::string LocalizationManager::LocalizeKey(std::string_view key, std::string_view defaultString,
                                             bool logWarning) const
{
    if (!Trim(defaultString).empty())
        return LookUp(key, defaultString, logWarning);

    // what marks a missing key is only made for one: texts are looked up in play too
    auto text = _currentLanguageConfig->GetTranslation(key, {}, false);
    return text.empty() ? LookUp(key, MissingText(key), logWarning) : text;
}

std::string LocalizationManager::LookUp(std::string_view key, std::string_view defaultString, bool logWarning) const
{
    auto text = _currentLanguageConfig->GetTranslation(key, defaultString, logWarning);
    auto* fallback = Config().DefaultLanguageConfig();
    if (text != defaultString || !fallback || _currentLanguageConfig == fallback)
        return text;
    return fallback->GetTranslation(key, defaultString, logWarning);
}

// "<b>5</b>" without its tags. A tag reaches up to the last ">" before the next "<".
static std::string WithoutTags(std::string_view text)
{
    std::string result;
    for (std::size_t start = 0; start < text.size();)
    {
        auto next = std::min(text.find('<', start + 1), text.size());
        auto piece = text.substr(start, next - start);
        auto end = piece.rfind('>');
        bool isTag = piece[0] == '<' && end != std::string_view::npos && end > 1;
        result += isTag ? piece.substr(end + 1) : piece;
        start = next;
    }
    return result;
}

// The number that decides about plurals.
static std::optional<std::int64_t> CountIn(const NamedParameters& namedParams)
{
    for (auto& [name, value] : namedParams)
    {
        if (!name.contains("COUNT]"))
            continue;
        if (auto count = TryParseInt<std::int64_t>(value))
            return count;
        if (auto count = TryParseInt<std::int64_t>(WithoutTags(value)))
            return count;
        DebugLogger::LogError("Can't parse localization parameter " + name + " as long (" + value + ")");
    }
    return std::nullopt;
}

std::vector<std::string_view> LocalizationManager::KeysIn(std::string_view text)
{
    std::vector<std::string_view> keys;
    for (auto start = text.find("{{"); start != std::string_view::npos; start = text.find("{{", start))
    {
        auto end = text.find_first_not_of(Translation::KEY_CHARACTERS, start + 2);
        bool isKey = end != std::string_view::npos && end > start + 2 && text.substr(end).starts_with("}}");
        if (isKey)
            keys.push_back(text.substr(start, end + 2 - start));
        start = isKey ? end + 2 : start + 1;
    }
    return keys;
}

std::string LocalizationManager::LocalizeTextWithParams(std::string_view text, bool logWarning,
                                                        const NamedParameters& namedParams) const
{
    std::string suffix(LocalizationConfig::GetPlural(CurrentLanguage(), CountIn(namedParams)));

    // Translations come first: they may hold parameters themselves.
    NamedParameters replacements;
    for (auto key : KeysIn(text))
    {
        auto name = std::string(key.substr(2, key.size() - 4)) + suffix;
        replacements.emplace_back(key, LookUp(name, MissingText(key), logWarning));
    }
    replacements.insert(replacements.end(), namedParams.begin(), namedParams.end());
    return Basis::ReplaceMulti(std::string(text), replacements);
}

}
