/*
 * Chooses and carries out the bots' plans in two systems that share one stored plan per bot. The
 * planner works through the current slice, builds a candidate from the bot's goal, blackboard and
 * world state, and decides whether it replaces the stored plan. The runner comes after it and
 * advances the stored plans of the whole group, so a bot keeps acting between his plannings.
 */
#include "bots/tasks/bot_planner_systems.h"

#include "bots/goals/bot_goal_systems.h"
#include "bots/perception/bot_blackboard_system.h"
#include "bots/perception/bot_system_group.h"
#include "bots/tasks/bot_world_state.h"
#include "engine/base/checked.h"
#include "engine/ecs/world.h"

namespace Mechanic::Battle::Impl::Shared::System
{

using Lib::Engine::Deref;

void BotPlannerSystem::Declare(ECS::SystemSchedule& runs)
{
    runs.In<BotSystemGroup>().After<BotBlackboardSystem, BotGoalsSystem, BotWorldStateSystem>();
}

void BotPlannerSystem::OnCreate()
{
    _botSystemTimeSlicing = &Deref(World().FindSystem<BotSystemTimeSlicing>());
    // Not passed through Deref like the others, because this system may be absent; UpdateBot tests
    // it before use.
    _records = World().FindSystem<BotDebugStateHolder>();
    _botGoalsSystem = &Deref(World().FindSystem<BotGoalsSystem>());
    _botWorldStateSystem = &Deref(World().FindSystem<BotWorldStateSystem>());
    _botBlackboardSystem = &Deref(World().FindSystem<BotBlackboardSystem>());
    _botGroup = Server::Bots::BotSystemsSharedData::BOT_COMPONENTS(MakeQuery());
    _reusedContext.World = &World();
    _reusedContext.EntityManager = &EntityManager();
}

void BotPlannerSystem::OnUpdate()
{
    _botSystemTimeSlicing->ForEachOfSlice(_botGroup, [&](Entity bot) { UpdateBot(bot); });
}

void BotPlannerSystem::UpdateBot(Entity bot)
{
    auto& info = _botToInfo[bot];
    auto* goal = _botGoalsSystem->GetBotGoal(bot);
    // Stores the goal and compares it with the old one in a single step, so a goal is new for one
    // planning only.
    bool hasNewGoal = std::exchange(info.Goal, goal) != goal;
    if (!goal)
    {
        // The stored null also makes whatever goal comes next count as new.
        info.Plan.Failed = true;
        return;
    }

    auto& worldState = _botWorldStateSystem->GetWorldState(bot);
    _reusedContext.SetupForBot(bot, _botBlackboardSystem->GetBlackboard(bot), worldState);
    auto& plan = _planner.GeneratePlan(_reusedContext, *goal->RootTask);
    // With the same goal and a plan still under way, a candidate that is merely as good is
    // dropped, so the bot doesn't start over.
    bool isAdopted = hasNewGoal || info.Plan.Finished() || plan.IsBetterThan(info.Plan);
    if (isAdopted)
        info.Plan = plan;

    // Points the context back at the bot's own world state for the record, whatever the planning
    // left there.
    _reusedContext.WorldState = &worldState;
    if (_records)
        _records->AddPlanToBotDebug(_reusedContext, info.Plan.GetPlanDescription(), isAdopted);
}

void BotPlanRunnerSystem::Declare(ECS::SystemSchedule& runs)
{
    runs.In<BotSystemGroup>().After<BotBlackboardSystem, BotWorldStateSystem, BotPlannerSystem>();
}

void BotPlanRunnerSystem::OnCreate()
{
    _botWorldStateSystem = &Deref(World().FindSystem<BotWorldStateSystem>());
    _botBlackboardSystem = &Deref(World().FindSystem<BotBlackboardSystem>());
    _botPlannerSystem = &Deref(World().FindSystem<BotPlannerSystem>());
    _botGroup = Server::Bots::BotSystemsSharedData::BOT_COMPONENTS(MakeQuery());
    _reusedContext.World = &World();
    _reusedContext.EntityManager = &EntityManager();
}

void BotPlanRunnerSystem::OnUpdate()
{
    _botGroup.ForEach([&](Entity bot) {
        // One context serves all bots, so it must be set up anew before each run.
        _reusedContext.SetupForBot(bot, _botBlackboardSystem->GetBlackboard(bot),
                                   _botWorldStateSystem->GetWorldState(bot));
        _botToRunner[bot].RunPlan(_reusedContext, _botPlannerSystem->GetBotPlan(bot));
    });
}

}
