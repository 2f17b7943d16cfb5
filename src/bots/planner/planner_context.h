#pragma once

#include "battle/foundation/battle_types.h"
#include "engine/ecs/entity_manager.h"

namespace Mechanic::Battle::Impl::Server::Bots
{

// What conditions, effects and operators work on. The world state is a small value that the planner copies.
template <class T>
struct APlannerContext
{
    using WorldStateType = T;

    ECS::EntityManager* EntityManager = nullptr;

    // after planning it is the planner's copy, with all planned effects
    T* WorldState = nullptr;
};

}
