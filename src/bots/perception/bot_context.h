#pragma once

#include "bots/perception/bot_targets.h"
#include "bots/planner/planner_context.h"
#include "bots/tasks/bot_world_state.h"

namespace Mechanic::Battle::Impl::Server::Bots
{

struct BotBlackboard;

// One bot, as his goals and tasks see him. A system uses the same context for all bots.
struct BotContext : APlannerContext<BotWorldState>
{
    ECS::World* World = nullptr;
    Entity Bot = Entity::Null;
    const BotBlackboard* Blackboard = nullptr;

    void SetupForBot(Entity bot, const BotBlackboard& blackboard, BotWorldState& worldState)
    {
        Bot = bot;
        Blackboard = &blackboard;
        WorldState = &worldState;
    }
};

}
