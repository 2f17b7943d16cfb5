#pragma once

#include "config/stats/stats_modifier.h"
#include "engine/assets/asset.h"

#include <string>

namespace Mechanic::Battle::Impl::Shared::Configs
{

// How one match unfolds.
class ScenarioConfig : public Lib::Engine::Asset
{
public:
    std::string ScenarioName;
    // put on every monster, and on every boss
    StatsModifier MobStatsModifier;
    StatsModifier BossStatsModifier;
    float BotsToPlayersDamageMultiplier = 1;

    static void Describe(Lib::Engine::TypeBuilder<ScenarioConfig>& type);
};

}
