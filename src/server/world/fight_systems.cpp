/*
 * Fills an ECS world with the systems for fighting, in three blocks: foundation, fight and
 * snapshots. The functions here only add systems and hand them their services; the work is done
 * later, when the world updates. Most systems get no reference to one another, but one is passed
 * on directly, so the order of the calls can't be changed freely.
 */
#include "server/world/fight_systems.h"

#include "battle/abilities/aiming/aim_systems.h"
#include "battle/abilities/aiming/direction_lock_system.h"
#include "battle/abilities/aiming/offended_targets_system.h"
#include "battle/abilities/casting/auto_attack_systems.h"
#include "battle/abilities/casting/casting_interrupt_system.h"
#include "battle/abilities/casting/casting_system.h"
#include "battle/abilities/casting/concentration_interrupt_system.h"
#include "battle/abilities/casting/cooldown_system.h"
#include "battle/abilities/casting/interrupt_by_distance_system.h"
#include "battle/abilities/contacts/add_contact_systems.h"
#include "battle/abilities/effects/add_effect_systems.h"
#include "battle/abilities/nodes/motion/add_motion_systems.h"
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
#include "battle/movement/action_permissions_system.h"
#include "battle/movement/look_direction_systems.h"
#include "battle/movement/velocity_systems.h"
#include "battle/stats/status/add_status_systems.h"
#include "battle/stats/update_stats_systems.h"
#include "config/ab/feature_switcher.h"
#include "server/world/commands_process_system.h"

namespace Mechanic::Battle::Impl::Server
{

using App::Client::Shared::ABTesting::FeatureSwitcher;

using namespace Shared;
using namespace Shared::System;

// needs those that run effects
static void AddCasting(ECS::World& world, const AbilityExecution::Services& services, IVisibility& visibility)
{
    // One value for all the systems below that take it, so that commands, casting and aiming can't
    // disagree about it. Being constexpr, it is fixed when the program is built and can't change
    // between matches.
    constexpr bool isInAttackPreparation = FeatureSwitcher::AttackPreparationEnabled();

    // The reference is kept because DeleteAimSystem takes this very instance, so this system has
    // to be added before that one.
    auto& offendedTargets = world.AddSystem<OffendedTargetsSystem>(isInAttackPreparation);
    world.AddSystem<CooldownSystem>();
    world.AddSystem<CastingSystem>(services, isInAttackPreparation);
    world.AddSystem<CastingInterruptSystem>();
    world.AddSystem<ConcentrationInterruptSystem>();
    world.AddSystem<AutoAttackResumeSystem>();
    world.AddSystem<ManualAttackInterruptSystem>();
    world.AddSystem<InterruptByDistanceSystem>(visibility);
    world.AddSystem<CommandsProcessSystem>(isInAttackPreparation);
    world.AddSystem<DeleteAimSystem>(visibility, offendedTargets, isInAttackPreparation);
    world.AddSystem<AddAimSystem>(visibility, isInAttackPreparation);
    world.AddSystem<DirectionLockSystem>();
}

// No instance is handed from one of these to another, unlike in AddCasting.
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

void AddFoundationSystems(ECS::World& world)
{
    // The command buffer systems go in ahead of the others, so they already exist when any later
    // system is added.
    ECS::CreateAndAddDefaultCommandBufferSystems(world);
    world.AddSystem<Events::Impl::Server::EventComponentSystem>();
    world.AddSystem<Timer::UpdateServerTimeSystem>();
    world.AddSystem<Timer::UpdateTimerSystem>();
    world.AddSystem<SpatialBucketSystem>();
    world.AddSystem<LongDeadSystem>();
    world.AddSystem<SleepSystem>();
    world.AddSystem<TeammateSystem>();

    // These three belong to one mechanism. That destruction is listed first says nothing about
    // when it runs in a tick.
    world.AddSystem<RefCounting::DestroyUnusedReferences>();
    world.AddSystem<RefCounting::IncrementReferencesSystem>();
    world.AddSystem<RefCounting::ResetReferenceCount>();
}

void AddFightSystems(ECS::World& world, const Configs::ScenarioConfig& scenario,
                     const AbilityExecution::Services& services, IVisibility& visibility, CollidersFabric& areas)
{
    // Each argument goes just where it is used: the identities to effects and statuses, the whole
    // of services and the visibility to casting, the scenario to stats, the areas to contacts.
    AddEffectSystems(world, services.Identities);
    AddMotionSystems(world);
    AddStatusSystems(world, services.Identities);
    AddCasting(world, services, visibility);
    AddMovement(world);
    AddStatsSystems(world, scenario);
    AddContactSystems(world, areas);
}

SendSnapshotSystem& AddSnapshotSystem(ECS::World& world, IConsumersHolder& consumers, bool arePlayersTaggedAsBots)
{
    // Snapshots get the same switch as casting and aiming, so both sides go by one setting. The
    // returned reference lets the caller reach the system after it has been added.
    return world.AddSystem<SendSnapshotSystem>(consumers, FeatureSwitcher::AttackPreparationEnabled(),
                                               arePlayersTaggedAsBots);
}

}
