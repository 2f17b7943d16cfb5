#pragma once

#include "engine/ecs/entity_manager.h"

namespace Lib::Engine::ECS
{

// Different teams are enemies, and whoever has no team is everybody's enemy, even his own.
bool IsEnemies(const EntityManager& entityManager, Entity entityA, Entity entityB);

}
