/*
 * Adds to a world the systems of a whole match, from the death zone, loot and deaths to results,
 * monsters and spawns, with separate entry points for bots, reports and developer aids.
 * MatchServices carries the shared objects, and each helper passes on the ones its systems need.
 * Which systems go in depends on squad size, configuration and settings. These are read while
 * adding, so a later change doesn't add or remove a system.
 */
#include "server/world/match_systems.h"

#include "battle/abilities/contacts/death_trigger_system.h"
#include "battle/foundation/model/i_battle_params.h"
#include "battle/foundation/model/i_player_state_holder.h"
#include "battle/match/astral/astral_world_systems.h"
#include "battle/match/deaths/knock_down_systems.h"
#include "battle/match/deaths/player_death_event_listener_system.h"
#include "battle/match/deaths/player_team_death_handler_system.h"
#include "battle/match/deaths/spectator_systems.h"
#include "battle/match/healing/auto_heal_systems.h"
#include "battle/match/loot/auto_loot_systems.h"
#include "battle/match/loot/ignored_items.h"
#include "battle/match/loot/loot_collection_handler.h"
#include "battle/match/loot/loot_drop_systems.h"
#include "battle/match/loot/loot_exchange_system.h"
#include "battle/match/loot/loot_spawn_system.h"
#include "battle/match/loot/scenario_loot_drop_manager.h"
#include "battle/match/monsters/add_mob_systems.h"
#include "battle/match/spawning/add_spawn_systems.h"
#include "battle/match/spoilers/update_spoiler_system.h"
#include "battle/match/statistics/statistics_data_provider.h"
#include "battle/match/statistics/statistics_systems.h"
#include "battle/match/zone/death_zone_effect_system.h"
#include "battle/match/zone/death_zone_systems.h"
#include "battle/stats/attacked_by_player_or_boss_system.h"
#include "bots/abilities/execute_ability_system.h"
#include "bots/path_finding/auto_navigation_system.h"
#include "config/ab/feature_switcher.h"
#include "config/app_settings/app_settings.h"
#include "config/game_config/game_config_provider.h"
#include "config/scenarios/scenario_config.h"
#include "engine/ecs/world.h"
#include "server/results/battle_pass_systems.h"
#include "server/world/debug_display_system.h"
#include "server/world/god_systems.h"
#include "server/world/player_kills_update_system.h"
#include "server/world/report_systems.h"

namespace Mechanic::Battle::Impl::Server
{

using namespace Shared::System;

static void AddDeathZoneSystems(ECS::World& world, const MatchServices& services)
{
    // One config feeds the three systems that follow, so pauses, changes and updates of the zone
    // go by the same values.
    auto& config = services.Parameters.GetDeathZoneConfig();
    world.AddSystem<DeathZonePauseTimerTriggerSystem>(config);
    world.AddSystem<UpdateDeathZoneSystem>(config);
    world.AddSystem<DeathZoneChangeTimerTriggerSystem>(config, services.Ground, services.Parameters.GetScenario());
    world.AddSystem<DeathZoneEffectSystem>();
}

static void AddAstralWorldSystems(ECS::World& world, const MatchServices& services)
{
    world.AddSystem<AstralWorldSystem>();
    world.AddSystem<ExitFromAstralSystem>();
    // Where no speed-up is configured, the system is left out altogether instead of being added to
    // idle.
    if (AstralWorldSpeedUpSystem::IsSpeedUpConfigured())
        world.AddSystem<AstralWorldSpeedUpSystem>();
    world.AddSystem<MaterialWorldPlayerInitializationSystem>(services.Parameters.GetScenario());
}

static void AddAutoHealSystems(ECS::World& world)
{
    world.AddSystem<AutoHealTriggerSystem>();
    world.AddSystem<PlayerAutoHealSystem>();
}

static LootCollectionHandler& AddLootSystems(ECS::World& world, const MatchServices& services)
{
    // Spawning, exchange, the start of loot timers and collection all get the same registry. A
    // separate one for any of them would split their view of the loot.
    world.AddSystem<LootSpawnSystem>(services.LootRegistry, services.Identities);
    // The members are filled by position, so a new order in the struct has to be repeated here.
    world.AddSystem<LootExchangeSystem>(LootExchangeSystem::Services{
        services.LootRegistry, services.LootPositions, services.Consumers, services.Notifications, services.Statistics,
        services.StatisticsData, services.BattlePass});

    world.AddSystem<UpdateLootCategorySystem>();
    // The drop manager is a temporary that ends with this statement, so the system can't rely on a
    // reference to it.
    world.AddSystem<LootDropSystem>(services.LootPositions,
                                    Loot::ScenarioLootDropManager(services.Parameters.GetScenario().DropConfig));

    world.AddSystem<StartLootTimerSystem>(services.LootRegistry);
    world.AddSystem<FinishLootTimerSystem>();
    world.AddSystem<InstantPowerUpsSystem>();
    if (Shared::Configs::GameConfigProvider::Instance().GetGameConfig().GeneralLootConfig.EnableLootIgnoreDuration)
        world.AddSystem<UpdateIgnoreLootSystem>();

    // This is the one loot system whose reference leaves the function; AddMatchSystems passes it
    // on to its own caller.
    return world.AddSystem<LootCollectionHandler>(services.LootRegistry, services.Consumers.Players());
}

// Who has no health left dies; in teams he is knocked down first. Neither, where a developer has disabled death.
static void AddKnockOutSystems(ECS::World& world, const MatchServices& services)
{
    // A squad capacity of 1 means everyone fights alone; from 2 on there are teams. The attack
    // tracking for teams is added before the check for disabled death, so it is present even where
    // nobody can die.
    bool hasTeams = services.Parameters.GetSquadCapacity() > 1;
    if (hasTeams)
        world.AddSystem<AttackedByPlayerOrBossSystem>();

    if (App::Settings::AppSettings::IsDeathDisabled())
        return;
    if (!hasTeams)
    {
        // Without teams this one system is enough, and none of the knock-down or spectator systems
        // are added.
        world.AddSystem<DeathTriggerSystem>();
        return;
    }

    // With teams the plain DeathTriggerSystem stays out and KnockDownDeathTriggerSystem is added
    // in its place. Having both would give a player without health two competing outcomes, being
    // knocked down and dying at once.
    world.AddSystem<KnockDownSystem>();
    world.AddSystem<KnockDownDropSystem>(services.LootPositions, services.Consumers);
    world.AddSystem<KnockDownRaiseSystem>();
    world.AddSystem<KnockDownDeathTriggerSystem>();
    world.AddSystem<KnockDownStatisticsSystem>(services.Statistics, services.StatisticsData);
    world.AddSystem<SpectatorEnsuranceSystem>();
    world.AddSystem<SpectatorChangeSystem>(services.Consumers);
}

// kills, places, winners, and what telemetry learns of deaths
static void AddResultSystems(ECS::World& world, const MatchServices& services)
{
    // These go in whatever AddKnockOutSystems has decided, so they are also there when death is
    // disabled. The two death handlers share one results object, so what they record for players
    // and for teams comes together there.
    world.AddSystem<PlayerKillsUpdateSystem>();
    world.AddSystem<PlayerDeathEventListenerSystem>(services.Results, services.Notifications, services.PlayerStates);
    world.AddSystem<PlayerTeamDeathHandlerSystem>(services.Results, services.Consumers, services.Parameters);
    world.AddSystem<StatisticsEventSystem>(services.Statistics, services.StatisticsData);
}

// Takes just the identities and the visibility, so it can be called without a MatchServices.
// AddMatchSystems already includes it, so a whole match needs no further call.
void AddMonsterSystems(ECS::World& world, Shared::Component::IdentityFabric& identities,
                       Shared::IVisibility& visibility)
{
    Shared::AddMobSystems(world, visibility,
                          App::Client::Shared::ABTesting::FeatureSwitcher::AttackPreparationEnabled());
    world.AddSystem<ExecuteAbilitySystem>();
    world.AddSystem<OnDeathEffectSystem>();
    Shared::AddSummonSystems(world, identities);
}

// what each stage of the zone brings to the markers of the open scenes, and the warnings of abilities
static void AddSpawnSystems(ECS::World& world, const MatchServices& services)
{
    // The stages use the same loot registry and identities as AddLootSystems, so what they spawn
    // is known to the loot systems as well.
    Shared::AddStageSpawnSystems(world, services.Notifications, services.LootRegistry, services.Identities,
                                 services.Parameters.GetScenario());
    world.AddSystem<UpdateSpoilerSystem>(services.Identities);
}

LootCollectionHandler& AddMatchSystems(ECS::World& world, const MatchServices& services,
                                       Shared::IVisibility& visibility)
{
    AddDeathZoneSystems(world, services);
    AddAstralWorldSystems(world, services);
    AddAutoHealSystems(world);
    // The handler is held until the remaining blocks are in, since the caller should get it only
    // with the match complete.
    auto& lootCollection = AddLootSystems(world, services);
    AddKnockOutSystems(world, services);
    AddResultSystems(world, services);
    AddMonsterSystems(world, services.Identities, visibility);
    AddSpawnSystems(world, services);
    return lootCollection;
}

void AddBotSystems(ECS::World& world, const MatchServices& services)
{
    // The smoothing strategy is a template argument and so fixed when the program is built;
    // another strategy would make another system type.
    world.AddSystem<AutoNavigationSystem<SingleProbeSmoothingStrategy>>(services.Ground);
}

// Both battle pass systems get the same event manager and the same extractor, so deaths and misses
// are reported to one place and judged by one idea of who is human.
void AddReportSystems(ECS::World& world, const MatchServices& services, BattlePassEventManager& battlePassEvents,
                      const HumanPlayerGuidExtractor& humans)
{
    world.AddSystem<BattleStatusUpdateSystem>(services.PlayerStates);
    world.AddSystem<BattlePassDeathEventHandlingSystem>(battlePassEvents, humans);
    world.AddSystem<BattlePassMissEventHandlingSystem>(battlePassEvents, humans);
    world.AddSystem<SimulationIntervalAnalyticsSystem>(services.Statistics);
}

void AddDeveloperSystems(ECS::World& world, const MatchServices& services)
{
    // Adding the two god systems doesn't switch them on. Each does nothing until its own setting
    // is enabled, and even then bots are left alone.
    world.AddSystem<PlayerGodMode>();
    world.AddSystem<PlayerGodSpeed>();
    world.AddSystem<DebugDisplaySystem>(services.Ground);
}

}
