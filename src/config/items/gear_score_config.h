#pragma once

#include "engine/assets/asset.h"

#include <cstdint>

namespace Mechanic::Battle::Impl::Shared::Configs
{

// What matchmaking makes of equipment. The game doesn't read it.
class GearScoreConfig : public Lib::Engine::Asset
{
public:
    std::int32_t LeaguePointsCap = 0;
    float GearScoreMult = 0;
    float LeaguePointsMult = 0;
    float MaxDeviation = 0;
    float MaxPowerDiff = 0;

    static void Describe(Lib::Engine::TypeBuilder<GearScoreConfig>& type);
};

}
