#pragma once

#include "bots/debugging/bot_debug_state.h"
#include "bots/squads/bot_squad_goal.h"
#include "engine/base/ordered_map.h"
#include "engine/ecs/system.h"
#include "engine_support/timing/time_sliced_updater.h"

namespace Mechanic::Battle::Impl::Server::Bots
{

// Shares a team's living bots out among his goals, the most urgent first, and has each squad planned for.
class BotCommander
{
public:
    // The team and the preset must outlive him.
    BotCommander(ECS::EntityManager& entities, const BotTeam& team, const Shared::Configs::BotCommanderPreset& preset);

    const std::string PresetName;

    void Update();

    // of type None for a bot in no squad
    BotOrder GetBotOrder(Entity bot) const;

    // each goal with its priority, its squad and their orders, and its plan
    void Log(Debugger::BotDebugLogger& logger) const;

    // by priority; equal ones as in the preset
    std::span<BotSquadGoalContext* const> Goals() const { return _goalsByPriority; }

private:
    void RankGoals();
    void Staff(BotSquadGoalContext& goal);

    BotCommanderContext _commanderContext;
    std::vector<std::unique_ptr<BotSquadGoalContext>> _goals;
    std::vector<BotSquadGoalContext*> _goalsByPriority;
    Planner<BotSquadGoalContext> _planner;
    std::vector<Entity> _filteredBots;
};

}

namespace Mechanic::Battle::Impl::Shared::System
{

class BotTeamsSystem;

// Gives each team with bots a commander, and lets him think once a second.
class BotCommanderSystem final : public ECS::System
{
public:
    using Commanders = Lib::Engine::Map<std::int32_t, std::unique_ptr<Server::Bots::BotCommander>>;

    static void Declare(ECS::SystemSchedule& runs);

    BotCommanderSystem();

    Server::Bots::BotOrder GetBotOrder(std::int32_t teamId, Entity bot) const;

    // by team, the oldest first
    const Commanders& BotCommanders() const { return _teamToCommander; }

protected:
    void OnCreate() override;
    void OnUpdate() override;

private:
    void UpdateTeam(const Server::Bots::BotTeam& team);

    BotTeamsSystem* _botTeamsSystem = nullptr;
    Commanders _teamToCommander;
    Lib::Engine::TimeSlicedUpdater<Server::Bots::BotTeam*> _timeSlicedUpdater;
};

// Runs every squad's plan for one tick.
class BotSquadPlanRunnerSystem final : public ECS::System
{
public:
    static void Declare(ECS::SystemSchedule& runs);

protected:
    void OnCreate() override;
    void OnUpdate() override;

private:
    BotCommanderSystem* _botCommanderSystem = nullptr;
};

}
