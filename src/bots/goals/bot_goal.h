#pragma once

#include "config/bots/bot_preset.h"

namespace Lib::Engine
{
class ContentInspection;
}

namespace Mechanic::Battle::Impl::Server::Bots
{

class BotCompoundTask;

// Something that a bot may strive for: how much it is worth now, and how it is done.
class BotGoal final : public Shared::Configs::ABotGoal
{
public:
    std::unique_ptr<IBotConsideration> Consideration;
    BotCompoundTask* RootTask = nullptr;

    static void Describe(Lib::Engine::TypeBuilder<BotGoal>& type);
};

// Refuses the goals, considerations and presets that no bot could follow.
void CheckGoals(Lib::Engine::ContentInspection& content);

}
