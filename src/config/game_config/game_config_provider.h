#pragma once

#include "config/ab/ab.h"
#include "config/game_config/game_config.h"

namespace Mechanic::Battle::Impl::Shared::Configs
{

using ABGameConfig = AB<GameConfig>;

// Finds the root config among the preloaded assets, after the end of the preload.
class GameConfigProvider
{
public:
    // made at first use; an InvalidOperationError when no root config is there
    static GameConfigProvider& Instance();

    // the variant for the current A/B flags
    const GameConfig& GetGameConfig() const { return *_gameConfig; }

    // forgets the instance
    static void StaticInit();

private:
    GameConfigProvider();

    ABGameConfig _gameConfig;
};

}
