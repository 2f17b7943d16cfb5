/*
 * Fills a world with the systems of a battle, group by group. AddBattleSystems begins with command
 * buffers, events, time and spatial buckets, then calls one helper after the other for effects,
 * casting, movement, stats and contacts, and ends with deaths, reference counts and the snapshot.
 * Services, visibility and collider areas are only handed through to the systems that take them.
 * The code adds systems and never updates the world itself.
 */
#include "preview/battle_systems.h"

#include "battle/abilities/casting/auto_attack_systems.h"
#include "battle/abilities/casting/casting_interrupt_system.h"
#include "battle/abilities/casting/casting_system.h"
#include "battle/abilities/casting/cooldown_system.h"
#include "battle/abilities/collision/actor_death_node_trigger_system.h"
#include "battle/abilities/collision/aim_systems.h"
#include "battle/abilities/collision/colliders_fabric.h"
#include "battle/abilities/collision/concentration_interrupt_system.h"
#include "battle/abilities/collision/contact_trigger_systems.h"
#include "battle/abilities/collision/deactivation_timer_system.h"
#include "battle/abilities/collision/death_trigger_system.h"
#include "battle/abilities/collision/direction_lock_system.h"
#include "battle/abilities/collision/dps_collision_trigger_system.h"
#include "battle/abilities/collision/engine_collider_systems.h"
#include "battle/abilities/collision/interrupt_by_distance_system.h"
#include "battle/abilities/collision/miss_system.h"
#include "battle/abilities/collision/offended_targets_system.h"
#include "battle/abilities/collision/projectile_collision_event_system.h"
#include "battle/abilities/collision/shape_collision_event_system.h"
#include "battle/abilities/effects/effect_system.h"
#include "battle/abilities/effects/emitter_systems.h"
#include "battle/abilities/effects/lifecycle_system.h"
#include "battle/abilities/effects/node_lifecycle_system.h"
#include "battle/abilities/effects/static_effect_spawn_system.h"
#include "battle/abilities/motion/add_motion_systems.h"
#include "battle/foundation/events/event_component_system.h"
#include "battle/foundation/identity/teammate_system.h"
#include "battle/foundation/lifetime/ref_counting_systems.h"
#include "battle/foundation/lifetime/timer_systems.h"
#include "battle/foundation/replication/send_snapshot_system.h"
#include "battle/foundation/space/spatial_bucket_system.h"
#include "battle/foundation/space/update_transform_system.h"
#include "battle/foundation/world/world_extensions.h"
#include "battle/match/sleep/long_dead_system.h"
#include "battle/match/sleep/sleep_system.h"
#include "battle/stats/movement/action_permissions_system.h"
#include "battle/stats/movement/look_direction_systems.h"
#include "battle/stats/movement/velocity_systems.h"
#include "battle/stats/status/add_status_systems.h"
#include "battle/stats/update_stats_systems.h"
#include "config/ab/feature_switcher.h"
#include "server/world/commands_process_system.h"

namespace Mechanic::Battle::Preview
{

using App::Client::Shared::ABTesting::FeatureSwitcher;

using namespace Impl::Shared;
using namespace Impl::Shared::Component;
using namespace Impl::Shared::System;

static void AddContacts(ECS::World& world, CollidersFabric& areas)
{
    using namespace ShapeData;
    world.AddSystem<AddEngineColliderSystem>();
    world.AddSystem<UpdateEngineCollidersPositionSystem>();
    world.AddSystem<UpdateEngineCollidersShapeData>();
    world.AddSystem<MissSystem>();
    world.AddSystem<DestroyCollisionEventsSystem>();
    world.AddSystem<OneShotCollisionTriggerSystem>();
    world.AddSystem<DPSCollisionTriggerSystem>();
    // The template is instantiated once for each shape data type, and all three instances work on
    // the same areas. A further shape type needs a line of its own here, or this template handles
    // no collisions for it.
    world.AddSystem<ShapeCollisionEventSystem<RingSegmentShapeData>>(areas);
    world.AddSystem<ShapeCollisionEventSystem<RectShapeData>>(areas);
    world.AddSystem<ShapeCollisionEventSystem<CircleShapeData>>(areas);
    world.AddSystem<ProjectileCollisionEventSystem>();
}

// The fabric goes to the effects, the static effects and the statuses alike. With a second fabric,
// two things in one world could end up with the same identity.
static void AddEffects(ECS::World& world, IdentityFabric& identities)
{
    world.AddSystem<EffectSystem>(identities);
    world.AddSystem<LifecycleSystem>();
    world.AddSystem<NodeLifecycleSystem>();
    world.AddSystem<RepeaterNodeSystem>();
    world.AddSystem<ConeSpreadEmitterSystem>();
    world.AddSystem<DeactivationTimerSystem>();
    world.AddSystem<StaticEffectSpawnSystem>(identities);
    // This call and the next add whole groups of systems, so a system that seems to be absent from
    // this list may come from one of them.
    AddMotionSystems(world);
    AddStatusSystems(world, identities);
    world.AddSystem<StatusTriggerSystem>();
}

// needs those that run effects
static void AddCasting(ECS::World& world, const AbilityExecution::Services& services, IVisibility& visibility)
{
    // The switch is read at compile time, and five systems below get the same value. They have to
    // agree on it, so none of them should ask for it in another way. A switch that is only known
    // at run time would not compile here.
    constexpr bool isInAttackPreparation = FeatureSwitcher::AttackPreparationEnabled();

    // The reference is kept because DeleteAimSystem works with this very system. This line
    // therefore has to stay above the one that adds DeleteAimSystem.
    auto& offendedTargets = world.AddSystem<OffendedTargetsSystem>(isInAttackPreparation);
    world.AddSystem<CooldownSystem>();
    world.AddSystem<CastingSystem>(services, isInAttackPreparation);
    world.AddSystem<CastingInterruptSystem>();
    world.AddSystem<ConcentrationInterruptSystem>();
    world.AddSystem<AutoAttackResumeSystem>();
    world.AddSystem<ManualAttackInterruptSystem>();
    // This system and both aim systems get the same visibility, so that an interruption and an aim
    // are judged by one view of the battle.
    world.AddSystem<InterruptByDistanceSystem>(visibility);
    world.AddSystem<CommandsProcessSystem>(isInAttackPreparation);
    world.AddSystem<DeleteAimSystem>(visibility, offendedTargets, isInAttackPreparation);
    world.AddSystem<AddAimSystem>(visibility, isInAttackPreparation);
    world.AddSystem<DirectionLockSystem>();
}

// The list follows the way of the data: permissions first, then directions, the desired and the
// actual velocity, and the transform at the end. These systems take no services or visibility.
static void AddMovement(ECS::World& world)
{
    world.AddSystem<UpdateActionPermissionsSystem>();
    world.AddSystem<RemoveManualCastingDirectionSystem>();
    world.AddSystem<UpdateLookDirectionSystem>();
    world.AddSystem<UpdateDesiredVelocitySystem>();
    world.AddSystem<UpdateActualVelocitySystem>();
    world.AddSystem<ShapeMoveSystem>();
    world.AddSystem<Transform::UpdateTransformSystem>();
}

// Of the services, the effects get only the identities and the snapshot only the consumers.
// Casting gets them whole.
void AddBattleSystems(ECS::World& world, const Configs::ScenarioConfig& scenario,
                      const AbilityExecution::Services& services, IVisibility& visibility, CollidersFabric& areas)
{
    // The command buffer systems come first, so they already exist when the other systems are
    // added.
    ECS::CreateAndAddDefaultCommandBufferSystems(world);
    world.AddSystem<Events::Impl::Server::EventComponentSystem>();
    world.AddSystem<Timer::UpdateServerTimeSystem>();
    world.AddSystem<Timer::UpdateTimerSystem>();
    world.AddSystem<SpatialBucketSystem>();
    world.AddSystem<LongDeadSystem>();
    world.AddSystem<SleepSystem>();
    world.AddSystem<TeammateSystem>();
    // This has to stay above AddCasting, whose precondition would otherwise not hold.
    AddEffects(world, services.Identities);
    AddCasting(world, services, visibility);
    AddMovement(world);
    // Nothing else here gets the scenario, so a difference between scenarios can enter this list
    // of systems only through the stats.
    AddStatsSystems(world, scenario);
    AddContacts(world, areas);
    world.AddSystem<DeathTriggerSystem>();
    world.AddSystem<ActorDeathNodeTriggerSystem>();
    // These three belong together. If counts were reset without being raised again, references
    // still in use would look unused and be destroyed.
    world.AddSystem<RefCounting::DestroyUnusedReferences>();
    world.AddSystem<RefCounting::IncrementReferencesSystem>();
    world.AddSystem<RefCounting::ResetReferenceCount>();
    // The switch is asked again because the constant in AddCasting is local to it. Both places
    // must use the same switch, or the snapshot would not fit the way abilities are cast.
    world.AddSystem<SendSnapshotSystem>(services.Consumers, FeatureSwitcher::AttackPreparationEnabled(), false);
}

}
