/*
 * Adds the systems that run effects to the world, in a fixed order that starts with EffectSystem.
 * The world is expected to be new to them, as nothing here checks whether a system was added
 * before.
 */
#include "battle/abilities/effects/add_effect_systems.h"

#include "battle/abilities/effects/deactivation_timer_system.h"
#include "battle/abilities/effects/effect_system.h"
#include "battle/abilities/effects/lifecycle_system.h"
#include "battle/abilities/effects/node_lifecycle_system.h"
#include "battle/abilities/effects/static_effect_spawn_system.h"
#include "battle/abilities/nodes/flow/emitter_systems.h"
#include "battle/abilities/nodes/targets/actor_death_node_trigger_system.h"
#include "engine/ecs/world.h"

namespace Mechanic::Battle::Impl::Shared
{

void AddEffectSystems(ECS::World& world, Component::IdentityFabric& identities)
{
    using namespace System;

    // Shares one IdentityFabric with StaticEffectSpawnSystem below; the other systems need none.
    world.AddSystem<EffectSystem>(identities);
    world.AddSystem<LifecycleSystem>();
    world.AddSystem<NodeLifecycleSystem>();
    world.AddSystem<RepeaterNodeSystem>();
    world.AddSystem<ConeSpreadEmitterSystem>();
    world.AddSystem<DeactivationTimerSystem>();
    world.AddSystem<StaticEffectSpawnSystem>(identities);
    world.AddSystem<ActorDeathNodeTriggerSystem>();
}

}
