/*
 * Keeps the squad, the running plan and the orders of one squad goal. UpdatePlan makes a fresh
 * plan each time but adopts it only if the old one has finished, the members have changed or the
 * new one is better. Running the adopted plan fills the list of orders, which GetOrder reads.
 * Adopting a plan and stopping both empty that list.
 */
#include "bots/squads/bot_squad_goal.h"

namespace Mechanic::Battle::Impl::Server::Bots
{

void BotSquad::ChangeSquadMembersIfNeeded(std::span<const Entity> bots)
{
    // Two empty lists match as well, so clearing an empty squad doesn't raise MembersChanged.
    if (std::ranges::is_permutation(_members, bots))
        return;
    _members.assign(bots.begin(), bots.end());
    MembersChanged = true;
}

BotSquadGoalContext::BotSquadGoalContext(ECS::EntityManager& entities, const BotSquadGoal& goal, const BotTeam& team)
    : Goal(goal),
      Team(team)
{
    EntityManager = &entities;
    WorldState = &_worldState;
}

BotOrder BotSquadGoalContext::GetOrder(Entity bot) const
{
    for (auto& [receiver, order] : _botToCurrentOrder)
        if (receiver == bot)
            return order;
    return {};
}

void BotSquadGoalContext::SetOrder(Entity bot, const BotOrder& order)
{
    // Dropping the old entry first keeps one order per bot: the last one set wins, and GetOrder
    // may stop at its first match.
    std::erase_if(_botToCurrentOrder, [&](auto& given) { return given.first == bot; });
    _botToCurrentOrder.emplace_back(bot, order);
}

void BotSquadGoalContext::UpdatePlan(Planner<BotSquadGoalContext>& planner)
{
    auto& plan = planner.GeneratePlan(*this, *Goal.Task);

    // The squad goes on from the state that planning has left. The planner needs its copy for the next goal.
    _worldState = *std::exchange(WorldState, &_worldState);

    if (Plan.Finished() || AssignedSquad.MembersChanged || plan.IsBetterThan(Plan))
        AssignPlan(plan);
}

void BotSquadGoalContext::AssignPlan(const Bots::Plan<BotSquadGoalContext>& plan)
{
    Plan = plan;
    AssignedSquad.MembersChanged = false;
    // Effects also write orders and target while a plan is being made, so both are wiped before
    // the new plan runs.
    _botToCurrentOrder.clear();
    ContextTarget = Entity::Null;
}

void BotSquadGoalContext::Stop()
{
    AssignedSquad.ClearSquad();
    Plan.Failed = true;
    _botToCurrentOrder.clear();
}

void IBotSquadConsideration::Describe(TypeBuilder<IBotSquadConsideration>& type) { type.Define({}); }
void IBotSquadFilter::Describe(TypeBuilder<IBotSquadFilter>& type) { type.Define({}); }

void BotSquadCompoundTask::Describe(TypeBuilder<BotSquadCompoundTask>& type)
{
    type.Define<ACompoundTask<BotSquadGoalContext>>({});
}

void BotSquadPrimitiveTask::Describe(TypeBuilder<BotSquadPrimitiveTask>& type)
{
    type.Define<APrimitiveTask<BotSquadGoalContext>>({});
}

void BotSquadGoal::Describe(TypeBuilder<BotSquadGoal>& type)
{
    type.Define<ABotSquadGoal>({FIELD(Consideration), FIELD(BotsFilters), FIELD(Task)});
}

}
