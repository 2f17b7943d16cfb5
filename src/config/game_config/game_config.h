#pragma once

#include "config/scenarios/general_config.h"
#include "engine/assets/asset.h"

namespace Mechanic::Battle::Impl::Shared::Configs
{

// The root of all game rules and content. Reached through GameConfigProvider.
class GameConfig : public Lib::Engine::Asset
{
public:
    Configs::GeneralConfig GeneralConfig;

    static void Describe(Lib::Engine::TypeBuilder<GameConfig>& type);
};

}
