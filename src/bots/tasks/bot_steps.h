#pragma once

#include "bots/perception/bot_targets.h"
#include "bots/tasks/bot_tasks.h"
#include "config/ab/ab.h"
#include "config/abilities/ability_type.h"
#include "config/forward.h"
#include "engine/base/checked.h"
#include "engine/ecs/world.h"

// What the conditions and operators of bots' tasks share. They are known only to the content, by their names.
namespace Mechanic::Battle::Impl::Server::Bots
{

void RegisterBotConditions(Lib::Engine::TypeTable& types);
void RegisterBotOperators(Lib::Engine::TypeTable& types);

template <class TSystem>
TSystem& SystemOf(const BotContext& context)
{
    return Lib::Engine::Deref(context.World->template FindSystem<TSystem>());
}

// The bot's component, which he gets, all zero, if he has none.
template <class TComponent>
TComponent& Provide(const BotContext& context)
{
    auto* component = context.EntityManager->Find<TComponent>(context.Bot);
    return component ? *component : context.EntityManager->Add(context.Bot, TComponent{});
}

// none for what has vanished
const Vector2* FindPlace(const BotContext& context, Entity entity);

// by the world's clock
double TimeOfAstralExit(const BotContext& context);

// He casts the ability, or concentrates on the effect.
bool IsUsing(const BotContext& context, const AB<Shared::Configs::AbilityConfig>& ability,
             const AB<Shared::Configs::EffectConfig>& effect);

}
