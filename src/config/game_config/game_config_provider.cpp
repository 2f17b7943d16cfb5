/*
 * Keeps a single GameConfigProvider in a static optional, which Instance() fills on demand and
 * StaticInit() empties, so that the next call searches the preloaded assets again.
 */
#include "config/game_config/game_config_provider.h"

#include "config/resources/resource_provider.h"
#include "engine_support/scene/ab_parsing.h"

#include <optional>

namespace Mechanic::Battle::Impl::Shared::Configs
{

namespace
{

std::optional<GameConfigProvider>& TheInstance()
{
    static std::optional<GameConfigProvider> instance;
    return instance;
}

}

GameConfigProvider& GameConfigProvider::Instance()
{
    auto& instance = TheInstance();
    // If the constructor throws, the optional stays empty and a later call makes a new attempt.
    if (!instance)
        instance = GameConfigProvider();
    return *instance;
}

// References from an earlier Instance() call are dangling after this.
void GameConfigProvider::StaticInit() { TheInstance().reset(); }

GameConfigProvider::GameConfigProvider()
{
    // its variants are preloaded beside it
    for (auto* config : Lib::Engine::Resources::ResourceProvider::Instance().Resources<GameConfig>())
        if (!Lib::Engine::ABParsing::GetABFlag(*config))
        {
            // The AB reference is given the default config, and the search ends at the first one
            // without a flag.
            _gameConfig = config;
            return;
        }
    throw Lib::Engine::InvalidOperationError("No preloaded GameConfig without an A/B flag.");
}

}
