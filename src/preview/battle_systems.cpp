#include "preview/battle_systems.h"

#include "battle/abilities/casting/cooldown_system.h"
#include "battle/abilities/collision/colliders_fabric.h"
#include "battle/abilities/collision/contact_trigger_systems.h"
#include "battle/abilities/collision/deactivation_timer_system.h"
#include "battle/abilities/collision/death_trigger_system.h"
#include "battle/abilities/collision/direction_lock_system.h"
#include "battle/abilities/collision/dps_collision_trigger_system.h"
#include "battle/abilities/collision/engine_collider_systems.h"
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

namespace Mechanic::Battle::Preview
{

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
    world.AddSystem<ShapeCollisionEventSystem<RingSegmentShapeData>>(areas);
    world.AddSystem<ShapeCollisionEventSystem<RectShapeData>>(areas);
    world.AddSystem<ShapeCollisionEventSystem<CircleShapeData>>(areas);
    world.AddSystem<ProjectileCollisionEventSystem>();
}

static void AddEffects(ECS::World& world, IdentityFabric& identities)
{
    world.AddSystem<EffectSystem>(identities);
    world.AddSystem<LifecycleSystem>();
    world.AddSystem<NodeLifecycleSystem>();
    world.AddSystem<RepeaterNodeSystem>();
    world.AddSystem<ConeSpreadEmitterSystem>();
    world.AddSystem<DeactivationTimerSystem>();
    world.AddSystem<StaticEffectSpawnSystem>(identities);
    world.AddSystem<CooldownSystem>();
    AddMotionSystems(world);
    AddStatusSystems(world, identities);
    world.AddSystem<StatusTriggerSystem>();
}

static void AddMovement(ECS::World& world)
{
    world.AddSystem<UpdateActionPermissionsSystem>();
    world.AddSystem<DirectionLockSystem>();
    world.AddSystem<RemoveManualCastingDirectionSystem>();
    world.AddSystem<UpdateLookDirectionSystem>();
    world.AddSystem<UpdateDesiredVelocitySystem>();
    world.AddSystem<UpdateActualVelocitySystem>();
    world.AddSystem<ShapeMoveSystem>();
    world.AddSystem<Transform::UpdateTransformSystem>();
}

void AddBattleSystems(ECS::World& world, Impl::Server::IConsumersHolder& players,
                      const Configs::ScenarioConfig& scenario, IdentityFabric& identities, CollidersFabric& areas)
{
    const bool isInAttackPreparation = App::Client::Shared::ABTesting::FeatureSwitcher::AttackPreparationEnabled();

    ECS::CreateAndAddDefaultCommandBufferSystems(world);
    world.AddSystem<Events::Impl::Server::EventComponentSystem>();
    world.AddSystem<Timer::UpdateServerTimeSystem>();
    world.AddSystem<Timer::UpdateTimerSystem>();
    world.AddSystem<SpatialBucketSystem>();
    world.AddSystem<LongDeadSystem>();
    world.AddSystem<SleepSystem>();
    world.AddSystem<TeammateSystem>();
    world.AddSystem<OffendedTargetsSystem>(isInAttackPreparation);
    AddEffects(world, identities);
    AddMovement(world);
    AddStatsSystems(world, scenario);
    AddContacts(world, areas);
    world.AddSystem<DeathTriggerSystem>();
    world.AddSystem<RefCounting::DestroyUnusedReferences>();
    world.AddSystem<RefCounting::IncrementReferencesSystem>();
    world.AddSystem<RefCounting::ResetReferenceCount>();
    world.AddSystem<SendSnapshotSystem>(players, isInAttackPreparation, false);
}

}
