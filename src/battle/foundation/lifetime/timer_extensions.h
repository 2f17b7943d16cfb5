#pragma once

#include "battle/foundation/factory/create_timer.h"
#include "battle/foundation/lifetime/timer.h"
#include "engine/ecs/query.h"

namespace Mechanic::Battle::Impl::Shared
{

// Starts a delay in seconds. Its component T says what it is for and keeps what is needed at its end.
template <class T>
Entity CreateTimer(ECS::EntityManager& entityManager, float duration, const T& tagComponent, Entity waiter)
{
    auto timer = CreateTimer(entityManager, ECS::Archetype::Of<T, Component::Timer::Timer>(), duration, waiter);
    entityManager.Set(timer, tagComponent);
    return timer;
}

// Calls handler(Entity, Timer&, T&) for the timers of that purpose that have run out. A system that does so in every
// tick sees each of them once.
template <class T, class Handler>
void HandleExpiredTimer(ECS::EntityManager& entityManager, const Handler& handler)
{
    using namespace Component::Timer;
    ECS::Query expired = entityManager.MakeQuery().All<Timer, TagTimerOver, T>();
    expired.ForEach([&](Entity entity, Timer& timer, T& tagComponent) { handler(entity, timer, tagComponent); });
}

}
