/*
 * Registers the systems for contacts in a world: those for engine colliders, those that produce or
 * destroy collision events, and the triggers that react to them. The world also needs an
 * EffectSystem, which DPSCollisionTriggerSystem looks up when it is created and which isn't added
 * here.
 */
#include "battle/abilities/contacts/add_contact_systems.h"

#include "battle/abilities/contacts/colliders_fabric.h"
#include "battle/abilities/contacts/contact_trigger_systems.h"
#include "battle/abilities/contacts/dps_collision_trigger_system.h"
#include "battle/abilities/contacts/engine_collider_systems.h"
#include "battle/abilities/contacts/miss_system.h"
#include "battle/abilities/contacts/projectile_collision_event_system.h"
#include "battle/abilities/contacts/shape_collision_event_system.h"
#include "engine/ecs/world.h"

namespace Mechanic::Battle::Impl::Shared
{

void AddContactSystems(ECS::World& world, CollidersFabric& areas)
{
    using namespace Component::ShapeData;
    using namespace System;

    world.AddSystem<AddEngineColliderSystem>();
    world.AddSystem<UpdateEngineCollidersPositionSystem>();
    world.AddSystem<UpdateEngineCollidersShapeData>();
    world.AddSystem<DestroyCollisionEventsSystem>();
    // Each kind of shape data has its own instance of the template, and all three are given the
    // same areas. A further kind of shape needs a line of its own here.
    world.AddSystem<ShapeCollisionEventSystem<RingSegmentShapeData>>(areas);
    world.AddSystem<ShapeCollisionEventSystem<RectShapeData>>(areas);
    world.AddSystem<ShapeCollisionEventSystem<CircleShapeData>>(areas);
    world.AddSystem<ProjectileCollisionEventSystem>();
    world.AddSystem<OneShotCollisionTriggerSystem>();
    world.AddSystem<DPSCollisionTriggerSystem>();
    world.AddSystem<StatusTriggerSystem>();
    world.AddSystem<MissSystem>();
}

}
