#pragma once

#include "battle/foundation/battle_types.h"
#include "engine/ecs/command_buffer.h"

namespace Mechanic::Battle::Impl::Shared
{

// Starts a delay in seconds that concerns the waiter. The archetype is Timer and the tag that names the purpose.
Entity CreateTimer(ECS::EntityManager& entityManager, const ECS::Archetype& archetype, float duration, Entity waiter);

// the same at the buffer's playback
Entity CreateTimer(ECS::CommandBuffer& commands, const ECS::Archetype& archetype, float duration, Entity waiter);

}
