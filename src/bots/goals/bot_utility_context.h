/*
 * Carries a bot's situation through the weighing of his goals, together with the answers already
 * calculated for it.
 */
#pragma once

#include "bots/goals/normalized_utility.h"
#include "bots/perception/bot_context.h"

#include <utility>
#include <vector>

namespace Mechanic::Battle::Impl::Server::Bots
{

class ABotConsideration;

// Also remembers what has been calculated for this bot.
struct BotUtilityContext : BotContext
{
    std::vector<std::pair<const ABotConsideration*, NormalizedUtility>> CurrentFrameConsiderationsUtility;

    void SetupForBot(Entity bot, const BotBlackboard& blackboard, BotWorldState& worldState)
    {
        BotContext::SetupForBot(bot, blackboard, worldState);
        // Entries are keyed by asset alone, so the previous bot's answers would pass for this
        // one's. The vector keeps its capacity.
        CurrentFrameConsiderationsUtility.clear();
    }
};

}
