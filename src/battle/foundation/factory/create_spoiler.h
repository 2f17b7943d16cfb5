#pragma once

#include "battle/match/spoilers/spoiler_components.h"
#include "engine/ecs/archetype.h"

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

namespace Component::Space
{

struct TransformComponent;

}

ECS::Archetype GetSpoilerArchetype();

// The warning of an ability that is being prepared. It moves and turns with its anchor, the caster or his target.
Entity CreateSpoiler(ECS::EntityManager& entities, Component::IdentityFabric& identities,
                     const Component::Casting::SpoilerComponent& spoiler, Entity anchor,
                     const Component::Space::TransformComponent& anchorTransform);

}
