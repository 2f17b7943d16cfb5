#include "engine_support/text/glyphweave_asset_loader.h"

#include "core/logging/debug_logger.h"
#include "engine/base/error_message.h"
#include "engine/base/format.h"
#include "engine/ui/text/text_material.h"
#include "engine/ui/text/text_registry.h"
#include "engine_support/localization/localization_manager.h"
#include "engine_support/text/glyphweave_asset_settings.h"

#include <algorithm>

namespace Lib::Engine::UI::Glyphweave
{

namespace
{

using Logging::DebugLogger;
using Loads = std::vector<PendingLoad<>>;

constexpr std::string_view tag = "Lib.Engine.UI.Glyphweave.GlyphweaveAssetLoader";

void CreateNewSettingsInstance(const GlyphweaveAssetSettings& settings)
{
    auto copy = std::make_unique<TextSettings>();
    if (settings.GWVSettings)
        copy->FallbackFonts = settings.GWVSettings->FallbackFonts;
    TextSettings::Install(std::move(copy));
}

void AddFallbackFontAsset(TextSettings& settings, Font& font)
{
    if (std::ranges::count(settings.FallbackFonts, Ref<Font>(&font)) == 0)
        settings.FallbackFonts.emplace_back(&font);
}

template <class... Kinds>
void RegisterIfOneOf(Object* object)
{
    ((dynamic_cast<Kinds*>(object) && TextRegistry::Add(static_cast<Kinds&>(*object))), ...);
}

void OnAllAssetsLoaded(const Loads& loads)
{
    for (auto& load : loads)
    {
        if (auto* font = load.As<Font>().Result())
            AddFallbackFontAsset(*TextSettings::Installed(), *font);
        for (auto* object : load.As<std::vector<Object*>>().Result())
            RegisterIfOneOf<TextMaterial, Font, SpriteSheet, TextGradient>(object);
    }
}

Loads StartLoads(GlyphweaveAssetSettings& settings, SystemLanguage language)
{
    Loads loads;
    for (auto& entry : settings.LangSettings)
        for (auto& font : entry.FontAssetRefs)
            if (entry.Language == language && font.HasKey())
                loads.push_back(font.Load());
    loads.push_back(Catalogue::LoadAll<Object>(GlyphweaveAssetLoader::PRELOADED_ASSETS_LABEL));
    return loads;
}

PendingLoad<> OnSettingsLoaded(const PendingLoad<GlyphweaveAssetSettings>& load)
{
    const Ref<GlyphweaveAssetSettings> settings = load.Result();
    if (!settings)
    {
        DebugLogger::LogError(tag, "Failed to load GWV Settings: " + MessageOf(load.Error()));
        return Catalogue::Completed(nullptr, load.Error());
    }

    CreateNewSettingsInstance(*settings);

    const auto language = Localization::LocalizationManager::Instance().CurrentLanguage();
    auto group = Catalogue::Group(StartLoads(*settings, language), true);
    group.OnCompleted([settings, language](PendingLoad<Loads> all) {
        if (all.HasSucceeded())
            return OnAllAssetsLoaded(all.Result());
        DebugLogger::LogError(
            tag,
            Format("Failed to load Fonts for {0} language based on settings: {1}", language, MessageOf(all.Error())),
            settings.Get());
    });
    return group;
}

}

GlyphweaveAssetLoader::GlyphweaveAssetLoader()
{
    const auto settings = Catalogue::Load<GlyphweaveAssetSettings>(SETTINGS_ASSET_NAME);
    _operationHandle = Catalogue::Chain(settings, &OnSettingsLoaded);
    settings.Release();
}

}
