/*
 * Makes each entity with a transform, a StaticEffectSpawner and an Identity the caster of a new
 * effect. The spawner component acts as a pending request, and its removal takes the entity out of
 * the query.
 */
#include "battle/abilities/effects/static_effect_spawn_system.h"

#include "battle/foundation/factory/create_effect.h"
#include "battle/foundation/identity/identity.h"
#include "engine/ecs/command_buffer.h"

namespace Mechanic::Battle::Impl::Shared::System
{

using Component::Identity;
using Component::Effect::StaticEffectSpawner;
using Component::Space::TransformComponent;

void StaticEffectSpawnSystem::OnCreate()
{
    _spawners = MakeQuery().All<TransformComponent, StaticEffectSpawner, Identity>();
}

void StaticEffectSpawnSystem::OnUpdate()
{
    _spawners.ForEach([&](Entity altar, StaticEffectSpawner& spawner, Identity& identity) {
        CreateEffect(EntityManager(), _identityFabric,
                     {.EffectConfig = spawner.EffectId, .Caster = altar, .Subject = identity.CreateSubject(altar)});
        // Queued instead of done at once, as the loop is still walking the query that this
        // component selects.
        PostUpdateCommands().Remove<StaticEffectSpawner>(altar);
    });
}

}
