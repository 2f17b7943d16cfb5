/*
 * Adds the config types of scenarios, death zones, game modes and micro-leagues to the type table
 * that the caller passes in.
 */
#include "config/register_types.h"
#include "config/scenarios/astral_world_config.h"
#include "config/scenarios/death_zone_config.h"
#include "config/scenarios/game_mode_config.h"
#include "config/scenarios/micro_league_scenario_config.h"
#include "config/scenarios/micro_league_scenarios_config.h"
#include "config/scenarios/scenario_collection_config.h"
#include "config/scenarios/scenario_config.h"
#include "engine/describe/type_builder.h"

namespace Mechanic
{

void RegisterScenariosConfigs(Lib::Engine::TypeTable& types)
{
    using namespace Battle::Impl::Shared::Configs;

    types.Add<ScenarioConfig>();
    types.Add<DeathZoneConfig>();
    types.Add<AstralWorldConfig>();
    types.Add<ScenarioCollectionConfig>();
    types.Add<GameModeConfig>();
    // The namespace is needed: the plain name ScenarioConfig, added first above, is the config of
    // a match, not that of a micro-league competitor.
    types.Add<MicroLeague::ScenarioConfig>();
    types.Add<MicroLeagueScenariosConfig>();
}

}
