#pragma once

#include "engine/assets/asset.h"

#include <cstdint>
#include <vector>

namespace Mechanic::Battle::Impl::Shared::Configs
{

struct TeamMatchmakingStageData
{
    std::int32_t Points = 0;
    std::int32_t MaxWaitTime = 0;
    std::int32_t DiffStart = 0;
    std::int32_t DiffEnd = 0;

    static void Describe(Lib::Engine::TypeBuilder<TeamMatchmakingStageData>& type);
};

struct TeamMatchmakingModeData
{
    std::int32_t SquadCapacity = 0;
    std::vector<TeamMatchmakingStageData> Stages;

    static void Describe(Lib::Engine::TypeBuilder<TeamMatchmakingModeData>& type);
};

// How a meta server is to find opponents for squads. Neither the game nor the local meta server reads it.
class MatchmakingConfig : public Lib::Engine::Asset
{
public:
    std::vector<TeamMatchmakingModeData> Modes;
    bool AllowIncompleteSquads = false;

    static void Describe(Lib::Engine::TypeBuilder<MatchmakingConfig>& type);
};

}
