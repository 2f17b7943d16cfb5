#pragma once

#include "config/ab/ab.h"
#include "config/bots/equipment_levels.h"
#include "config/forward.h"
#include "core/struct/ranges.h"
#include "engine/assets/asset.h"

#include <string>

namespace Mechanic::Battle::Impl::Shared::Configs
{

// How the bots of one strength are made. Times are in seconds.
class BotGeneratorConfig : public Lib::Engine::Asset
{
public:
    std::string GeneratorName; // for telemetry
    AB<Configs::BotConfig> BotConfig;

    // whether these two count, instead of those of the strategy and of the bot
    bool OverrideTimeToExitAstral = false;
    Lib::Struct::FloatRange TimeToExitAstralMinMax;
    Lib::Struct::FloatRange SpawnTimeRange{5, 40};

    Configs::EquipmentLevels EquipmentLevels;

    static void Describe(Lib::Engine::TypeBuilder<BotGeneratorConfig>& type);
};

}
