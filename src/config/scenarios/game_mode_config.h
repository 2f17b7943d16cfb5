#pragma once

#include "engine/assets/asset.h"

#include <cstdint>

namespace Mechanic::Battle::Impl::Shared::Configs
{

// A kind of match, with the scenarios it is played by.
class GameModeConfig : public Lib::Engine::Asset
{
public:
    std::int32_t MaxPlayers = 30; // bots take the places that humans leave

    static void Describe(Lib::Engine::TypeBuilder<GameModeConfig>& type);
};

}
