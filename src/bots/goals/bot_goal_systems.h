#pragma once

#include "bots/debugging/bot_debug_state.h"
#include "bots/goals/bot_goal.h"
#include "bots/goals/bot_utility_context.h"
#include "config/forward.h"

#include <unordered_map>

namespace Mechanic::Battle::Impl::Server::Bots
{

// The most useful goal of the first group that has a useful one, or none; of equals the first. The logger, if there is
// one, gets each goal that was weighed.
const BotGoal* ChooseGoal(const Shared::Configs::BotPreset& preset, BotUtilityContext& context,
                          Debugger::BotDebugLogger* logger = nullptr);

}

namespace Mechanic::Battle::Impl::Shared::System
{

class BotBlackboardSystem;
class BotSystemTimeSlicing;
class BotWorldStateSystem;

// Gives each new bot his preset and a temperament, for life.
class BotPresetSystem final : public ECS::System
{
public:
    static void Declare(ECS::SystemSchedule& runs);

    explicit BotPresetSystem(bool teamMode) : _teamMode(teamMode) {}

    const Configs::BotPreset& GetBotPreset(ResourceId<Configs::BotConfig> botConfig) const;

protected:
    void OnCreate() override;
    void OnUpdate() override;

private:
    const bool _teamMode;
    ECS::Query _botWithoutPresetGroup;
};

// Chooses each bot's goal anew in every tenth tick.
class BotGoalsSystem final : public ECS::System
{
public:
    static void Declare(ECS::SystemSchedule& runs);

    // none before his first choice, and when nothing is of use to him
    const Server::Bots::BotGoal* GetBotGoal(Entity bot) const;

protected:
    void OnCreate() override;
    void OnUpdate() override;

private:
    BotSystemTimeSlicing* _botSystemTimeSlicing = nullptr;
    BotWorldStateSystem* _botWorldStateSystem = nullptr;
    BotBlackboardSystem* _botBlackboardSystem = nullptr;
    // none unless minds are recorded
    BotDebugStateHolder* _records = nullptr;
    ECS::Query _botGroup;
    Server::Bots::BotUtilityContext _reusedContext;
    std::unordered_map<Entity, const Server::Bots::BotGoal*> _botToGoal; // never walked
};

}
