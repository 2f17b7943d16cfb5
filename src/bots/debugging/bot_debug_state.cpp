/*
 * Turns a bot's latest decision into text in his record, which is created at the first call and
 * updated at later ones. Names, team and leadership are overwritten each time, the lines of the
 * current state are appended, and the plan enters the history only if it is new.
 */
#include "bots/debugging/bot_debug_state.h"

#include "battle/foundation/components/bot_components.h"
#include "battle/foundation/identity/team_id.h"
#include "bots/debugging/entity_names.h"
#include "bots/perception/bot_blackboard.h"
#include "bots/perception/bot_context.h"
#include "config/bots/bot_preferences.h"
#include "config/bots/bot_preset.h"
#include "engine/base/checked.h"

namespace Mechanic::Battle::Impl::Server::Bots::Debugger
{

void ABotDebugState::AddPlanToHistory(const std::string& plan)
{
    // Only a repeat of the latest plan is counted: A, A, B, A gives A twice, B once, A once.
    if (!PlanHistory.empty() && PlanHistory.back().Text == plan)
    {
        ++PlanHistory.back().Counter;
        return;
    }
    // The oldest goes before the new one is added, so the history never exceeds HistoryLength.
    if (PlanHistory.size() == HistoryLength)
        PlanHistory.erase(PlanHistory.begin());
    PlanHistory.push_back({plan});
}

}

namespace Mechanic::Battle::Impl::Shared::System
{

using namespace Server::Bots;
using Lib::Engine::Deref;

void BotDebugStateHolder::AddPlanToBotDebug(const BotContext& context, const std::string& planDescription, bool newPlan)
{
    auto& entities = EntityManager();
    auto bot = context.Bot;
    // The bot must have a preset and a team here, while the two modes below may be missing; the
    // record then says so.
    auto& mind = entities.Get<Server::Component::BotPresetComponent>(bot);

    auto& record = BotToDebugState.GetOrAdd(bot);
    record.BotEntity = bot;
    record.BotName = GetNamePlayer(entities, bot);
    record.Team = entities.Get<Component::Teams::TeamId>(bot).Id;
    record.PresetName = Deref(mind.Preset.Resource()).Name();
    record.PreferencesName = Deref(mind.Preferences.Resource()).Name();
    // The blackboard names the leader, so this can change from one call to the next.
    record.IsLeader = context.Blackboard->GetEntityByType(BotTargetType::Leader) == bot;
    if (newPlan)
        record.AddPlanToHistory(planDescription);

    auto* movement = entities.Find<Server::Component::BotMovementModeData>(bot);
    auto* abilities = entities.Find<Execution::BotAbilityModeData>(bot);
    record.AddLineToCurrentState(planDescription);
    record.AddEmptyLineToCurrentState();
    record.AddLineToCurrentState(context.WorldState->GetDesc(entities));
    record.AddLineToCurrentState(movement ? movement->GetDesc() : "BotMovementModeData IS MISSING!");
    record.AddEmptyLineToCurrentState();
    record.AddLineToCurrentState(abilities ? abilities->GetDesc() : "BotAbilityModeData IS MISSING!");
    record.AddEmptyLineToCurrentState();
    record.AddLineToCurrentState(context.Blackboard->GetDesc(entities, Time().Elapsed));
}

}
