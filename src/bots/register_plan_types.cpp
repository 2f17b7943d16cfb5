/*
 * Registers the authored types and content checks of two planning domains, single bots and squads,
 * each with its own context.
 */
#include "bots/register_plan_types.h"

#include "bots/planner/common_steps.h"
#include "bots/squads/bot_squad_goal.h"
#include "bots/tasks/bot_steps.h"

namespace Mechanic::Battle::Impl::Server::Bots
{

void RegisterPlanTypes(Lib::Engine::TypeTable& types)
{
    Lib::Engine::ContentChecks::Add("bots' tasks", &CheckTasks<BotContext>);
    Lib::Engine::ContentChecks::Add("squads' tasks", &CheckTasks<BotSquadGoalContext>);

    RegisterPlannerTypes<BotContext>(types);
    types.Add<BotCompoundTask>();
    types.Add<BotPrimitiveTask>();
    RegisterBotConditions(types);
    RegisterBotOperators(types);

    // The same templates with another context are different types, so this repeats nothing from
    // above. A new domain needs both this call and its own CheckTasks.
    RegisterPlannerTypes<BotSquadGoalContext>(types);
    types.Add<BotSquadCompoundTask>();
    types.Add<BotSquadPrimitiveTask>();
    RegisterSquadChoices(types);
    RegisterSquadSteps(types);
    types.Add<BotSquadGoal>();
}

}
