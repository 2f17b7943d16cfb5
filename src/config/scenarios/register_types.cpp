#include "config/register_types.h"
#include "config/ab/ab_config.h"
#include "config/scenarios/astral_world_config.h"
#include "config/scenarios/death_zone_config.h"
#include "config/scenarios/game_mode_config.h"
#include "config/scenarios/general_config.h"
#include "config/scenarios/micro_league_scenarios_config.h"
#include "config/scenarios/scenario_collection_config.h"
#include "config/scenarios/scenario_config.h"
#include "engine/describe/type_table.h"

namespace Mechanic::Battle::Impl::Shared::Configs
{

using Lib::Engine::Asset;
using Lib::Engine::TypeBuilder;

void ScenarioConfig::Describe(TypeBuilder<ScenarioConfig>& type)
{
    type.Define<Asset, IABConfig>({
        FIELD(ScenarioName),
        FIELD(MobStatsModifier, .Former = "MobAllStatsBonus"),
        FIELD(BossStatsModifier, .Former = "BossAllStatsBonus"),
        FIELD(BotsToPlayersDamageMultiplier),
    });
}

void GameModeConfig::Describe(TypeBuilder<GameModeConfig>& type)
{
    type.Define<Asset, IABConfig>({
        FIELD(MaxPlayers, .Tooltip = "How many players will there be in a single battle with this game mode"),
    });
}

// their members are still to come
void DeathZoneConfig::Describe(TypeBuilder<DeathZoneConfig>& type) { type.Define<Asset, IABConfig>({}); }
void AstralWorldConfig::Describe(TypeBuilder<AstralWorldConfig>& type) { type.Define<Asset, IABConfig>({}); }
void ScenarioCollectionConfig::Describe(TypeBuilder<ScenarioCollectionConfig>& type)
{
    type.Define<Asset, IABConfig>({});
}
void MicroLeagueScenariosConfig::Describe(TypeBuilder<MicroLeagueScenariosConfig>& type)
{
    type.Define<Asset, IABConfig>({});
}

}

namespace Mechanic
{

void RegisterScenariosConfigs(Lib::Engine::TypeTable& types)
{
    using namespace Battle::Impl::Shared::Configs;

    types.Add<GeneralConfig>();
    types.Add<ScenarioConfig>();
    types.Add<DeathZoneConfig>();
    types.Add<AstralWorldConfig>();
    types.Add<ScenarioCollectionConfig>();
    types.Add<GameModeConfig>();
    types.Add<MicroLeagueScenariosConfig>();
}

}
