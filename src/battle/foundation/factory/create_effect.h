#pragma once

#include "battle/foundation/components/effect_components.h"
#include "engine/ecs/archetype.h"

namespace Lib::Engine::ECS
{

class CommandBuffer;
class EntityManager;

}

namespace Mechanic::Battle::Impl::Shared
{

namespace Component
{

class IdentityFabric;

}

ECS::Archetype GetEffectArchetype();

// Makes an effect at the place of its subject. It is disabled until the effect system starts it:
//
//     CreateEffect(entities, identities, {.EffectConfig = spark, .Caster = mage, .Subject = subject});
Entity CreateEffect(ECS::EntityManager& entities, Component::IdentityFabric& identities,
                    const Component::Effect::EffectArguments& arguments);

// The same when the buffer is played, but without an identity.
void CreateEffect(ECS::CommandBuffer& commands, const ECS::Archetype& archetype,
                  const Component::Effect::EffectArguments& arguments,
                  const Component::Space::TransformComponent& subjectTransform);

}
