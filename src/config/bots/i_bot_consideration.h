#pragma once

#include "engine/describe/forward.h"

namespace Mechanic::Battle::Impl::Server::Bots
{

class NormalizedUtility;
struct BotUtilityContext;

namespace Debugger
{
class BotDebugLogger;
}

// A formula for how much something is worth to a bot. Its kinds stand with the bots' minds.
class IBotConsideration
{
public:
    virtual ~IBotConsideration() = default;

    virtual NormalizedUtility GetUtility(BotUtilityContext& context) const = 0;
    virtual void LogConsideration(BotUtilityContext& context, Debugger::BotDebugLogger& logger) const = 0;

    static void Describe(Lib::Engine::TypeBuilder<IBotConsideration>& type);
};

}
