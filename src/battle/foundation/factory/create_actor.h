#pragma once

#include "battle/foundation/battle_types.h"
#include "config/forward.h"

namespace Lib::Engine::ECS
{

class EntityManager;

}

namespace Mechanic::Battle::Impl::Shared
{

namespace Component
{

class IdentityFabric;

}

// Monsters, chests and whatever else is no player, by their configs. They are born asleep: only SleepSystem wakes them,
// when a fighter is near. After an error nothing is left of them. Rotations are radians.
Entity CreateActorAtPosition(ECS::EntityManager& entities, Component::IdentityFabric& identities, Vector2 position,
                             float rotation, const Configs::Actor::ActorConfig& config);

// what stands in the actor's place until it appears
Entity CreateActorPreviewAtPosition(ECS::EntityManager& entities, Component::IdentityFabric& identities,
                                    Vector2 position, float rotation, const Configs::Actor::ASummonActorConfig& config);

}
