/*
 * Puts the bots' systems into the world in an order that lets each find the ones it needs when it
 * is created. That order is not the order of running, which the systems state in their Declare.
 * CastingSystem and CooldownSystem are looked up too but not added here, so they must already be
 * in the world.
 */
#include "bots/add_mind_systems.h"

#include "bots/abilities/bot_abilities.h"
#include "bots/abilities/bot_abilities_use_system.h"
#include "bots/goals/bot_astral_world_system.h"
#include "bots/goals/bot_goal_systems.h"
#include "bots/movement/bot_movement_system.h"
#include "bots/perception/bot_blackboard_system.h"
#include "bots/perception/bot_system_group.h"
#include "bots/perception/bot_team_systems.h"
#include "bots/perception/map_watch_systems.h"
#include "bots/squads/bot_commander.h"
#include "bots/tasks/bot_planner_systems.h"
#include "engine/ecs/world.h"

namespace Mechanic::Battle::Impl::Server::Bots
{

using namespace Shared::System;

// Each looks up those before it.
void AddMindSystems(ECS::World& world, const Lib::Engine::Pathfinding::BakedGraphProvider& ground,
                    Shared::IVisibility& visibility, BotBattle battle)
{
    if (battle.IsRecorded)
        world.AddSystem<BotDebugStateHolder>();

    // Without teams, the systems for teams, commanders and squads don't exist, so whoever looks
    // them up has to cope with that.
    if (battle.HasTeams)
    {
        world.AddSystem<BotTeamsSystem>(battle.PlayerCount);
        world.AddSystem<BotCommanderSystem>();
        world.AddSystem<BotTeamBlackboardSystem>();
        world.AddSystem<BotSquadPlanRunnerSystem>();
    }

    world.AddSystem<PreyMobsSystem>();
    world.AddSystem<BotAstralWorldSystem>(battle.HasTeams);
    world.AddSystem<BotSystemTimeSlicing>();
    world.AddSystem<BotMapEntitiesSystem>();
    // Must precede BotAbilitiesSystem, which looks it up on creation, although at each update it
    // runs after it.
    world.AddSystem<BotWorldStateSystem>(visibility);
    world.AddSystem<BotAbilitiesSystem>();
    world.AddSystem<BotBlackboardSystem>(ground, visibility);

    world.AddSystem<BotPresetSystem>(battle.HasTeams);
    world.AddSystem<BotGoalsSystem>();
    world.AddSystem<BotPlannerSystem>();
    world.AddSystem<BotPlanRunnerSystem>();

    world.AddSystem<BotConsumablesSystem>();
    world.AddSystem<BotMovementSystem>(ground);
    // Needs the world state, the abilities and the consumables, all added above.
    world.AddSystem<BotAbilitiesUseSystem>();
}

}
