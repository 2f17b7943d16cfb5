/*
 * Creates timer entities, at once or through a command buffer, from an archetype that must include
 * Timer.
 */
#include "battle/foundation/factory/create_timer.h"

#include "battle/foundation/lifetime/timer.h"

namespace Mechanic::Battle::Impl::Shared
{

using Component::Timer::Timer;

Entity CreateTimer(ECS::EntityManager& entityManager, const ECS::Archetype& archetype, float duration, Entity waiter)
{
    auto timer = entityManager.CreateEntity(archetype);
    entityManager.Set(timer, Timer(duration, waiter));
    return timer;
}

// The entity is returned before playback, so its Timer cannot be read from the entity manager yet.
Entity CreateTimer(ECS::CommandBuffer& commands, const ECS::Archetype& archetype, float duration, Entity waiter)
{
    auto timer = commands.CreateEntity(archetype);
    commands.Set(timer, Timer(duration, waiter));
    return timer;
}

}
