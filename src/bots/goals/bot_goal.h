#pragma once

#include "config/bots/bot_preset.h"

namespace Mechanic::Battle::Impl::Server::Bots
{

class BotCompoundTask;
class IBotConsideration;

// Something that a bot may strive for: how much it is worth now, and how it is done.
class BotGoal final : public Shared::Configs::ABotGoal
{
public:
    IBotConsideration* Consideration = nullptr;
    BotCompoundTask* RootTask = nullptr;

    static void Describe(Lib::Engine::TypeBuilder<BotGoal>& type);
};

}
