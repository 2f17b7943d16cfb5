#pragma once

#include "bots/planner/planner.h"
#include "bots/tasks/bot_tasks.h"
#include "engine/ecs/query.h"
#include "engine/ecs/system.h"

#include <unordered_map>

namespace Mechanic::Battle::Impl::Server::Bots
{

class BotGoal;

}

namespace Mechanic::Battle::Impl::Shared::System
{

class BotBlackboardSystem;
class BotDebugStateHolder;
class BotGoalsSystem;
class BotSystemTimeSlicing;
class BotWorldStateSystem;

// Plans for each bot in his slice. A plan that runs gives way only to another goal or to a better plan.
class BotPlannerSystem final : public ECS::System
{
public:
    using BotContext = Server::Bots::BotContext;
    using BotPlan = Server::Bots::Plan<BotContext>;

    static void Declare(ECS::SystemSchedule& runs);

    // finished before his first planning, and while he has no goal
    BotPlan& GetBotPlan(Entity bot) { return _botToInfo[bot].Plan; }

protected:
    void OnCreate() override;
    void OnUpdate() override;

private:
    struct BotInfo
    {
        BotPlan Plan;
        const Server::Bots::BotGoal* Goal = nullptr;
    };

    void UpdateBot(Entity bot);

    BotSystemTimeSlicing* _botSystemTimeSlicing = nullptr;
    BotGoalsSystem* _botGoalsSystem = nullptr;
    BotWorldStateSystem* _botWorldStateSystem = nullptr;
    BotBlackboardSystem* _botBlackboardSystem = nullptr;
    // none unless minds are recorded
    BotDebugStateHolder* _records = nullptr;
    ECS::Query _botGroup;

    BotContext _reusedContext;
    Server::Bots::Planner<BotContext> _planner;
    std::unordered_map<Entity, BotInfo> _botToInfo; // never walked
};

// Runs every bot's plan for one tick, on his own world state.
class BotPlanRunnerSystem final : public ECS::System
{
public:
    static void Declare(ECS::SystemSchedule& runs);

protected:
    void OnCreate() override;
    void OnUpdate() override;

private:
    using BotContext = Server::Bots::BotContext;

    BotWorldStateSystem* _botWorldStateSystem = nullptr;
    BotBlackboardSystem* _botBlackboardSystem = nullptr;
    BotPlannerSystem* _botPlannerSystem = nullptr;
    ECS::Query _botGroup;

    BotContext _reusedContext;
    std::unordered_map<Entity, Server::Bots::Runner<BotContext>> _botToRunner; // never walked
};

}
