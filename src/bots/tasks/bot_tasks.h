/*
 * Binds the planner's generic compound and primitive tasks to the bots' context, giving content
 * two concrete types to build plans from.
 */
#pragma once

#include "bots/perception/bot_context.h"
#include "bots/planner/task.h"

namespace Mechanic::Battle::Impl::Server::Bots
{

class BotCompoundTask final : public ACompoundTask<BotContext>
{
public:
    static void Describe(TypeBuilder<BotCompoundTask>& type);
};

class BotPrimitiveTask final : public APrimitiveTask<BotContext>
{
public:
    static void Describe(TypeBuilder<BotPrimitiveTask>& type);
};

}
