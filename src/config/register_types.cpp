/*
 * Fills a type table with the config types, then adds the checks on their content.
 * RegisterConfigTypes adds single types itself and leaves the larger groups to one function each,
 * all writing to the table it was given. The checks get no table and come last, once every type of
 * this list has been entered.
 */
#include "config/register_types.h"

#include "battle/abilities/contacts/zarvik_collider.h"
#include "battle/abilities/effects/register_types.h"
#include "battle/abilities/nodes/register_types.h"
#include "battle/foundation/register_types.h"
#include "battle/match/ground/register_types.h"
#include "config/ab/ab_config.h"
#include "config/ab/curve_config.h"
#include "config/ab/flag_config.h"
#include "config/app_settings/build_tag.h"
#include "config/app_settings/player_settings.h"
#include "config/content_checks.h"
#include "config/game_config/content_attribute.h"
#include "config/game_config/game_config.h"
#include "config/resources/custom_lodestores_config.h"
#include "engine/describe/type_builder.h"

namespace Mechanic
{

void RegisterConfigTypes(Lib::Engine::TypeTable& types)
{
    types.Add<IABConfig>();
    Battle::RegisterFoundationTypes(types);
    types.Add<FlagConfig>();
    types.Add<Lib::Engine::CurveConfig>();
    types.Add<Lib::Engine::Resources::CustomLodestoresConfig>();

    types.Add<App::Settings::BuildTag>();
    types.Add<App::Settings::RegisterPlayerData>();

    using namespace Battle::Impl::Shared::Configs;
    // The directive above opens the Configs namespace, so that GameConfigAttribute here and
    // GameConfig further down need no prefix.
    types.Add<GameConfigAttribute>();

    // A new folder of configs needs a call here as well as a declaration in the header, or its
    // types stay out of the table.
    RegisterStatsConfigs(types);
    RegisterLootConfigs(types);
    RegisterItemsConfigs(types);
    RegisterAbilitiesConfigs(types);
    RegisterClassesConfigs(types);
    RegisterActorsConfigs(types);
    RegisterScenariosConfigs(types);
    RegisterBattleRulesConfigs(types);
    RegisterBotsConfigs(types);
    RegisterMetaConfigs(types);
    RegisterStatusConfigs(types);
    Battle::Impl::Shared::Graph::RegisterGraphTypes(types);
    Battle::Impl::Shared::Graph::RegisterNodeTypes(types);
    types.Add<Battle::Impl::Shared::ZarvikCollider>();
    Battle::RegisterGroundTypes(types);
    types.Add<GameConfig>();

    AddConfigChecks();
    AddGearChecks();
    AddActorChecks();
    AddAbilityChecks();
    AddLootChecks();
    AddScenarioChecks();
    AddRuleChecks();
    AddMetaChecks();
}

}
