#pragma once

#include "config/ab/ab.h"
#include "config/forward.h"
#include "config/stats/stats_modifier.h"
#include "engine/assets/asset.h"
#include "engine/base/vectors.h"

namespace Mechanic::Battle::Impl::Shared::Configs
{

// How one kind of bot behaves and what it wears.
class BotConfig : public Lib::Engine::Asset
{
public:
    Configs::StatsModifier StatsModifier; // added to the bot's stats

    // its class is drawn from the first table; its equipment from the second, if there is one
    AB<LootDropTable> PlayerClass;
    AB<LootDropTable> Armor;
    float ColoredEquipmentChance = 1; // that all of it has one random colour

    // alone, and in a team; none for those of BotsConfig
    AB<BotPreset> Preset;
    AB<BotPreset> TeamPreset;

    // the least and the most seconds that it stays unseen: alone, after a leader who is a bot, and in a human's team
    Lib::Engine::Vector2 TimeToExitAstralWorldMinMax{0, 0};
    Lib::Engine::Vector2 TimeToExitAstralWorldAfterLeaderMinMax{0, 0};
    Lib::Engine::Vector2 TimeToExitAstralWorldInHumanTeamMinMax{0, 0};

    static void Describe(Lib::Engine::TypeBuilder<BotConfig>& type);
};

}
