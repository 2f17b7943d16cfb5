/*
 * Gathers the registration of goals, their considerations and the plan types into one call, and
 * adds the check of goals to the content checks.
 */
#include "bots/register_types.h"

#include "bots/goals/bot_goal.h"
#include "bots/goals/considerations.h"
#include "bots/register_plan_types.h"
#include "engine/assets/content_checks.h"
#include "engine/describe/type_builder.h"

namespace Mechanic::Battle::Impl::Server::Bots
{

void RegisterBotTypes(Lib::Engine::TypeTable& types)
{
    Lib::Engine::ContentChecks::Add("bots' goals", &CheckGoals);

    RegisterPlanTypes(types);
    RegisterFormulas(types);
    RegisterSituationConsiderations(types);
    types.Add<BotGoal>();
}

}
