/*
 * Gives new bots a preset and preferences, and then chooses goals from that preset.
 * BotPresetSystem must run before BotGoalsSystem, which reads the preset component of each bot in
 * its slice. For one bot at a time BotGoalsSystem fills a single reused context from the
 * blackboard and the world state, lets ChooseGoal weigh the groups in order, and keeps the result
 * for GetBotGoal. When debug records exist, the weighing is also written down as text.
 */
#include "bots/goals/bot_goal_systems.h"

#include "battle/foundation/components/bot_components.h"
#include "bots/perception/bot_blackboard_system.h"
#include "bots/perception/bot_system_group.h"
#include "config/app_settings/app_settings.h"
#include "config/battle_rules/bots_config.h"
#include "config/bots/bot_config.h"
#include "config/bots/bot_preferences.h"
#include "config/game_config/game_config_provider.h"
#include "engine/base/checked.h"
#include "engine/base/format.h"
#include "engine/ecs/world.h"

namespace Mechanic::Battle::Impl::Server::Bots
{

using Shared::Configs::BotGoalsGroup;

// The cast is not checked at run time: whatever stands in a preset's goals has to be a BotGoal.
static const BotGoal& GoalOf(const Shared::Configs::ABotGoal* goal)
{
    return static_cast<const BotGoal&>(Lib::Engine::Deref(goal));
}

// Weighs the formulas again after the choice, in the same context. The leaves' remembered answers
// are reused, so the logged numbers are those that decided.
static void LogGroup(const BotGoalsGroup& group, const BotGoal* chosen, BotUtilityContext& context,
                     Debugger::BotDebugLogger& logger)
{
    for (auto* entry : group.Goals)
    {
        auto& goal = GoalOf(entry);
        float utility = goal.Consideration->GetUtility(context).Value();
        auto line = Lib::Engine::Format("<size=15>{0} = {1:0.###}</size>", goal.Name(), utility);
        logger.Log(&goal == chosen ? "<color=green><b>" + line + "</b></color>" : line, utility);
        logger.AddIndent();
        goal.Consideration->LogConsideration(context, logger);
        logger.RemoveIndent();
        logger.LogEmptyLine();
    }
}

const BotGoal* ChooseGoal(const Shared::Configs::BotPreset& preset, BotUtilityContext& context,
                          Debugger::BotDebugLogger* logger)
{
    for (auto& group : preset.GoalsGroups)
    {
        // A condition of exactly 0 skips the whole group, and its goals stay out of the log; the
        // smallest utility above 0 lets it in.
        if (group.EnableGroupConsideration && group.EnableGroupConsideration->GetUtility(context) == 0)
            continue;

        const BotGoal* chosen = nullptr;
        // Starting at 0 with a strict comparison keeps out goals worth nothing and leaves ties to
        // the earlier goal: of 0.4, 0.7 and 0.7 the second wins.
        NormalizedUtility best = 0;
        for (auto* goal : group.Goals)
            if (auto utility = GoalOf(goal).Consideration->GetUtility(context); utility > best)
            {
                chosen = &GoalOf(goal);
                best = utility;
            }

        if (logger)
            LogGroup(group, chosen, context, *logger);
        // Later groups are not weighed once a goal is found, so the order of groups outranks
        // utility: 0.1 in the first group beats 0.9 in the second.
        if (chosen)
            return chosen;
    }
    return nullptr;
}

}

namespace Mechanic::Battle::Impl::Shared::System
{

using namespace Server::Bots;
using App::Settings::AppSettings;
using Lib::Engine::Deref;
using Server::Component::BotIdComponent;
using Server::Component::BotPresetComponent;

void BotPresetSystem::Declare(ECS::SystemSchedule& runs) { runs.In<BotSystemGroup>().Before<BotGoalsSystem>(); }

void BotPresetSystem::OnCreate()
{
    // A bot leaves this query as soon as he has a preset, which is why his preset and preferences
    // are picked once.
    _botWithoutPresetGroup = MakeQuery().All<BotIdComponent>().None<BotPresetComponent>();
}

const Configs::BotPreset& BotPresetSystem::GetBotPreset(ResourceId<Configs::BotConfig> botConfig) const
{
    auto& defaults = *Configs::GameConfigProvider::Instance().GetGameConfig().BotsConfig;
    // The debug settings outrank the bot's own config and the team mode; if both are on, the
    // casting variant wins.
    if (AppSettings::AreBotsRunningAroundPlayerAndCasting())
        return *defaults.DebugPresetRunAroundPlayerAndCast;
    if (AppSettings::AreBotsRunningAroundPlayer())
        return *defaults.DebugPresetRunAroundPlayer;

    auto* config = botConfig.Resource();
    // A bot config without a preset for the current mode falls back to that mode's default, not to
    // the preset of the other mode.
    if (_teamMode)
        return config && config->TeamPreset ? *config->TeamPreset : *defaults.DefaultTeamModePreset;
    return config && config->Preset ? *config->Preset : *defaults.DefaultPreset;
}

void BotPresetSystem::OnUpdate()
{
    _botWithoutPresetGroup.ForEach([&](Entity bot, BotIdComponent& id) {
        auto& preset = GetBotPreset(id.BotConfig);
        auto& preferences = Deref(preset.GetRandomBotPreferences());
        EntityManager().Add(bot, BotPresetComponent{ResourceId<Configs::BotPreset>::GetId(&preset),
                                                    ResourceId<Configs::BotPreferences>::GetId(&preferences)});
    });
}

void BotGoalsSystem::Declare(ECS::SystemSchedule& runs)
{
    // The blackboard and the world state are inputs of the choice, so they have to be brought up
    // to date first.
    runs.In<BotSystemGroup>().After<BotBlackboardSystem, BotWorldStateSystem>();
}

void BotGoalsSystem::OnCreate()
{
    // more than a preset has, so that the list never grows in a battle
    constexpr std::size_t MostConsiderations = 128;

    _botSystemTimeSlicing = &Deref(World().FindSystem<BotSystemTimeSlicing>());
    _botWorldStateSystem = &Deref(World().FindSystem<BotWorldStateSystem>());
    _botBlackboardSystem = &Deref(World().FindSystem<BotBlackboardSystem>());
    // May stay null, unlike the three systems above; OnUpdate takes that as the sign not to log.
    _records = World().FindSystem<BotDebugStateHolder>();
    _botGroup = BotSystemsSharedData::BOT_COMPONENTS(MakeQuery());
    // The world and the entity manager are the same for all bots, so they are set once;
    // SetupForBot swaps the rest.
    _reusedContext.World = &World();
    _reusedContext.EntityManager = &EntityManager();
    // One entry is used per distinct consideration asset, however many goals share it.
    _reusedContext.CurrentFrameConsiderationsUtility.reserve(MostConsiderations);
}

const BotGoal* BotGoalsSystem::GetBotGoal(Entity bot) const
{
    auto goal = _botToGoal.find(bot);
    return goal == _botToGoal.end() ? nullptr : goal->second;
}

void BotGoalsSystem::OnUpdate()
{
    _botSystemTimeSlicing->ForEachOfSlice(_botGroup, [&](Entity bot) {
        auto& preset = Deref(EntityManager().Get<BotPresetComponent>(bot).Preset.Resource());
        _reusedContext.SetupForBot(bot, _botBlackboardSystem->GetBlackboard(bot),
                                   _botWorldStateSystem->GetWorldState(bot));

        Debugger::BotDebugLogger logger;
        // A null result is stored too, so a goal that has lost its use doesn't linger from an
        // earlier choice.
        _botToGoal[bot] = ChooseGoal(preset, _reusedContext, _records ? &logger : nullptr);
        if (_records)
            _records->BotToDebugState.GetOrAdd(bot).CurrentState = std::move(logger.LogLines);
    });
}

}
