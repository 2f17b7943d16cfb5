/*
 * Picks the server address for content downloads and keeps the pick in a player preference. A kept
 * address is used as long as the config still lists it; otherwise a random one from Urls takes its
 * place.
 */
#include "config/resources/custom_lodestores_config.h"

#include "engine/assets/catalogue.h"
#include "engine/base/engine_log.h"
#include "engine/base/random.h"
#include "engine_support/prefs/player_preference.h"

#include <algorithm>

namespace Lib::Engine::Resources
{

static const Prefs::PlayerPreference<std::string> SELECTED_URL("CustomLodestoresConfig#selectedUrl", "");

const CustomLodestoresConfig* CustomLodestoresConfig::Instance()
{
    auto* config = Catalogue::LoadResource<CustomLodestoresConfig>("LodestoressConfig");
    if (!config)
        EngineLog::Error("config LodestoressConfig not found at Resources");
    return config;
}

std::string CustomLodestoresConfig::ActiveAddress() const
{
    auto selected = SELECTED_URL.Value();
    // The whole text has to match, so a url edited in the config counts as gone and its players
    // draw again.
    if (std::ranges::find(Urls, selected) != Urls.end())
        return selected;
    if (Urls.empty())
    {
        EngineLog::Error("No lodestores url defined!");
        return {};
    }
    selected = Urls[static_cast<std::size_t>(Random::Int(0, static_cast<int>(Urls.size())))];
    // Stored at once, so that the next call finds it above and stays with the same server.
    SELECTED_URL.SetValue(selected);
    return selected;
}

void CustomLodestoresConfig::Describe(TypeBuilder<CustomLodestoresConfig>& type) { type.Define<Asset>({FIELD(Urls)}); }

}
