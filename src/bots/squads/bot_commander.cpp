/*
 * Decides which of a team's bots serve which squad goal, and keeps the squads' plans running. When
 * a team's turn comes, its commander ranks the goals, hands out the living bots from the top down,
 * and renews and runs the plans. A second system runs the plans in every update, also between
 * those turns. The schedule sets the order: teams, commanders, plans, then the blackboard. A bot's
 * order is looked up through the squad that holds it.
 */
#include "bots/squads/bot_commander.h"

#include "battle/foundation/components/life_components.h"
#include "bots/debugging/entity_names.h"
#include "bots/perception/bot_system_group.h"
#include "bots/perception/bot_team_systems.h"
#include "config/battle_rules/bots_config.h"
#include "config/game_config/game_config_provider.h"
#include "engine/base/checked.h"
#include "engine/ecs/world.h"

namespace Mechanic::Battle::Impl::Server::Bots
{

BotCommander::BotCommander(ECS::EntityManager& entities, const BotTeam& team,
                           const Shared::Configs::BotCommanderPreset& preset)
    : PresetName(preset.Name()),
      _commanderContext{&entities, &team}
{
    // The cast throws if the preset lists a goal of another type. Each context has its own
    // allocation, so the plain pointers in _goalsByPriority stay valid when _goals grows.
    for (auto* goal : preset.Goals)
        _goals.push_back(
            std::make_unique<BotSquadGoalContext>(entities, dynamic_cast<const BotSquadGoal&>(*goal), team));
}

void BotCommander::Update()
{
    RankGoals();

    // The filters see this list through the commander's context. Staff strikes out the bots it has
    // placed, so each goal is offered only what more urgent ones left.
    auto& free = _commanderContext.NotAssignedToGoalBots;
    free.clear();
    std::ranges::copy_if(_commanderContext.Team->Bots, std::back_inserter(free), [&](Entity bot) {
        return _commanderContext.EntityManager->Has<Shared::Component::Stats::TagAlive>(bot);
    });

    // The order matters: with bots a, b and c, if the first goal takes a and b, the second finds
    // only c in the free list.
    for (auto* goal : _goalsByPriority)
    {
        Staff(*goal);
        if (goal->AssignedSquad.Members().empty())
            goal->Stop();
        else
        {
            goal->UpdatePlan(_planner);
            goal->RunPlan();
        }
    }
}

void BotCommander::RankGoals()
{
    _goalsByPriority.clear();
    for (auto& goal : _goals)
    {
        goal->Priority = goal->Goal.Consideration->GetUtility(_commanderContext).Value();
        // The list is sorted downwards, and upper_bound finds the place behind equal values. With
        // 0.9 and 0.5 in it, 0.7 goes between them and another 0.5 goes last, so ties keep the
        // order of _goals.
        auto behindEquals =
            std::ranges::upper_bound(_goalsByPriority, goal->Priority, std::greater(), &BotSquadGoalContext::Priority);
        _goalsByPriority.insert(behindEquals, goal.get());
    }
}

// With a priority of 0 or less no filter runs and the selection stays empty. The filters work on
// one list in turn, so a later one sees what the earlier ones made of it.
void BotCommander::Staff(BotSquadGoalContext& goal)
{
    _filteredBots.clear();
    if (goal.Priority > 0)
        for (auto& filter : goal.Goal.BotsFilters)
            filter->FilterBots(goal.Priority, _commanderContext, _filteredBots);

    // Called with an empty selection too, so that a goal which no longer gets bots has its squad
    // told.
    goal.AssignedSquad.ChangeSquadMembersIfNeeded(_filteredBots);
    for (auto bot : _filteredBots)
        std::erase(_commanderContext.NotAssignedToGoalBots, bot);
}

void BotCommander::Log(Debugger::BotDebugLogger& logger) const
{
    auto& entities = *_commanderContext.EntityManager;
    for (auto* goal : _goalsByPriority)
    {
        logger.LogEmptyLine();
        logger.LogEmptyLine();
        logger.Log(Lib::Engine::Format("{0} {1}", goal->Goal.Name(), goal->Priority));
        logger.AddIndent();
        logger.Log("Squad:");
        for (auto bot : goal->AssignedSquad.Members())
        {
            auto order = goal->GetOrder(bot);
            logger.Log(GetNamePlayer(entities, bot) +
                       " Order: " + (order.OrderType == BotOrderType::None ? "NONE" : order.Log(entities)));
        }
        logger.LogEmptyLine();
        // A failed plan counts as finished, so neither it nor a completed one is shown.
        if (!goal->Plan.Finished())
            logger.Log("Plan:" + goal->Plan.GetPlanDescription());
        logger.RemoveIndent();
    }
}

// Goes by the latest ranking: were a bot in two squads, the more urgent goal's order would count.
BotOrder BotCommander::GetBotOrder(Entity bot) const
{
    for (auto* goal : _goalsByPriority)
        if (std::ranges::count(goal->AssignedSquad.Members(), bot) > 0)
            return goal->GetOrder(bot);
    return {};
}

}

namespace Mechanic::Battle::Impl::Shared::System
{

using namespace Server::Bots;
using Lib::Engine::Deref;

class BotBlackboardSystem;

void BotCommanderSystem::Declare(ECS::SystemSchedule& runs)
{
    runs.In<BotSystemGroup>().After<BotTeamsSystem>().Before<BotBlackboardSystem>();
}

// The last function leaves out teams that are wiped or have no bots, so these don't get a
// commander made for them.
BotCommanderSystem::BotCommanderSystem()
    : _timeSlicedUpdater(
          1, [this](BotTeam* team) { UpdateTeam(*team); },
          [](BotTeam* team) { return !team->TeamWiped && !team->Bots.empty(); })
{}

void BotCommanderSystem::OnCreate() { _botTeamsSystem = &Deref(World().FindSystem<BotTeamsSystem>()); }

void BotCommanderSystem::OnUpdate() { _timeSlicedUpdater.Update(_botTeamsSystem->Teams()); }

// The commander is made at the team's first turn, with a preset drawn at random. Later turns find
// him in the map, so the preset stays the same. He keeps a pointer to the team, not a copy.
void BotCommanderSystem::UpdateTeam(const BotTeam& team)
{
    if (!_teamToCommander.Contains(team.TeamId))
    {
        auto* preset =
            Configs::GameConfigProvider::Instance().GetGameConfig().BotsConfig->GetRandomBotCommanderPreset();
        _teamToCommander.Add(team.TeamId, std::make_unique<BotCommander>(EntityManager(), team, Deref(preset)));
    }
    auto& commander = *_teamToCommander.At(team.TeamId);
    commander.Update();

    // Without a holder for debug states in the world, the text isn't even built.
    if (auto* records = World().FindSystem<BotDebugStateHolder>())
    {
        Debugger::BotDebugLogger logger;
        commander.Log(logger);
        auto& record = records->CommanderToDebugState.GetOrAdd(team.TeamId);
        record.Team = team.TeamId;
        record.CurrentState = std::move(logger.LogLines);
    }
}

// A team that hasn't had its first turn has no commander yet and gets a default order.
BotOrder BotCommanderSystem::GetBotOrder(std::int32_t teamId, Entity bot) const
{
    auto* commander = _teamToCommander.Find(teamId);
    return commander ? (*commander)->GetBotOrder(bot) : BotOrder();
}

void BotSquadPlanRunnerSystem::Declare(ECS::SystemSchedule& runs)
{
    runs.In<BotSystemGroup>().After<BotCommanderSystem>().Before<BotBlackboardSystem>();
}

void BotSquadPlanRunnerSystem::OnCreate() { _botCommanderSystem = &Deref(World().FindSystem<BotCommanderSystem>()); }

void BotSquadPlanRunnerSystem::OnUpdate()
{
    for (auto& [team, commander] : _botCommanderSystem->BotCommanders())
        for (auto* goal : commander->Goals())
            goal->RunPlan();
}

}
