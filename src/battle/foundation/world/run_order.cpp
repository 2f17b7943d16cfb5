/*
 * Builds the flat list of system types that fixes the order of a battle world's tick.
 * BattleRunOrder appends to a local RunOrder: first the members of the simulation group itself,
 * then, under a heading for each nested group, that group's members. What counts is the place
 * among systems of the same group; membership comes from a system's Declare. Many steps rely on a
 * neighbour having run already in this tick, or on its not having run yet, so a moved line can
 * shift an effect by a whole tick without any error here.
 */
#include "battle/foundation/world/run_order.h"

#include "battle/foundation/components/motion_components.h"
#include "battle/foundation/components/shape_components.h"
#include "battle/foundation/components/stat_components.h"
#include "battle/foundation/components/status_components.h"
#include "battle/foundation/events/event_component_system.h"
#include "battle/foundation/lifetime/ref_counting_systems.h"
#include "battle/foundation/lifetime/timer_systems.h"
#include "battle/foundation/space/spatial_bucket_system.h"
#include "battle/foundation/space/update_transform_system.h"
#include "battle/foundation/world/system_groups.h"
#include "battle/foundation/world/update_time_systems.h"

namespace Mechanic::Battle::Impl::Shared::System
{

// Defined in their folders. A world refuses a system that stands in another namespace than here.
class ActorDeathNodeTriggerSystem;
// These declarations are enough, as the list only needs SystemType::Of<T>, which takes an
// incomplete type. A name misspelt both here and in the list would compile too, as a new type of
// its own.
class AddAimSystem;
class AddEngineColliderSystem;
class AggroMobsSystem;
class AstralWorldSpeedUpSystem;
class AstralWorldSystem;
class AttackedByPlayerOrBossSystem;
class AutoAttackResumeSystem;
class AutoHealTriggerSystem;
class AutoNavigationGroup;
class BattlePassDeathEventHandlingSystem;
class BattlePassMissEventHandlingSystem;
class BattleStatusUpdateSystem;
class BotAbilitiesSystem;
class BotAbilitiesUseSystem;
class BotAstralWorldSystem;
class BotBlackboardSystem;
class BotCommanderSystem;
class BotConsumablesSystem;
class BotDebugStateHolder;
class BotDeploymentSystem;
class BotGoalsSystem;
class BotMapEntitiesSystem;
class BotMovementSystem;
class BotPlanRunnerSystem;
class BotPlannerSystem;
class BotPresetSystem;
class BotSquadPlanRunnerSystem;
class BotSystemGroup;
class BotSystemTimeSlicing;
class BotTeamBlackboardSystem;
class BotTeamsSystem;
class BotWorldStateSystem;
class BushesVisibilityStatusSystem;
class CastingInterruptSystem;
class CastingSystem;
class CatchActorsAroundPlayersSystem;
class ChestSpawnSystem;
class CommandsProcessSystem;
class CommandsReceiveSystem;
class ConcentrationInterruptSystem;
class ConditionalVisibilitySystem;
class ConeSpreadEmitterSystem;
class CooldownSystem;
class DPSCollisionTriggerSystem;
class DeactivationTimerSystem;
class DeathTriggerSystem;
class DeathZoneChangeTimerTriggerSystem;
class DeathZoneEffectSystem;
class DeathZonePauseTimerTriggerSystem;
class DebugDisplaySystem;
class DelayDeathSystem;
class DeleteAimSystem;
class DestroyCollisionEventsSystem;
class DirectionLockSystem;
class DistanceVisibilitySystem;
class EffectSystem;
class ExecuteAbilitySystem;
class ExitFromAstralSystem;
class FinishLootTimerSystem;
class InstantPowerUpsSystem;
class InterruptByDistanceSystem;
class KnockDownDeathTriggerSystem;
class KnockDownDropSystem;
class KnockDownRaiseSystem;
class KnockDownStatisticsSystem;
class KnockDownSystem;
class LifecycleSystem;
class LongDeadSystem;
class LootCollectionHandler;
class LootDropSpawnSystem;
class LootDropSystem;
class LootExchangeSystem;
class LootSpawnSystem;
class ManualAttackInterruptSystem;
class MarkStatsAsUpdated;
class MaterialWorldPlayerInitializationSystem;
class MissSystem;
class MobCaptureSystem;
class MobCircleSkillStrategySystem;
class MobMeleeRangedStrategySystem;
class MobOneSkillStrategySystem;
class MobRepulsionSystem;
class MobSystemGroup;
class MonsterSpawnSystem;
class MoveToClosestActorSystem;
class MoveToGoalSystem;
class NodeLifecycleSystem;
class OffendedTargetsSystem;
class OnDeathEffectSystem;
class OneShotCollisionTriggerSystem;
class PlayerAutoHealSystem;
class PlayerDeathEventListenerSystem;
class PlayerGodMode;
class PlayerGodSpeed;
class PlayerHealSystem;
class PlayerKillsUpdateSystem;
class PlayerPortalSystem;
class PlayerTeamDeathHandlerSystem;
class PreyMobsSystem;
class ProjectileCollisionEventSystem;
class RemoveManualCastingDirectionSystem;
class RepeaterNodeSystem;
class RopeSystem;
class SendSnapshotSystem;
class SetActorsVisibilityToHumanPlayersSystem;
class ShapeMoveSystem;
class SimulationIntervalAnalyticsSystem;
class SleepSystem;
class SpawnProcessSystem;
class SpectatorChangeSystem;
class SpectatorEnsuranceSystem;
class StartLootTimerSystem;
class StaticEffectSpawnSystem;
class StatisticsEventSystem;
class StatusTriggerSystem;
class SummonActorSystem;
class TeammateSystem;
class TutorialCastStageSystem;
class TutorialEquipmentStageSystem;
class TutorialGoToPointStageSystem;
class TutorialSpawnStageSystem;
class UpdateActionPermissionsSystem;
class UpdateActualVelocitySystem;
class UpdateDeathZoneSystem;
class UpdateDesiredVelocitySystem;
class UpdateEngineCollidersPositionSystem;
class UpdateEngineCollidersShapeData;
class UpdateHealthSystem;
class UpdateIgnoreLootSystem;
class UpdateLookDirectionSystem;
class UpdateLootCategorySystem;
class UpdateMobBrain;
class UpdateSpoilerSystem;
class UpdateThrowTimeSystem;
class VisibilityEventsSystem;
class VisibilityStatisticsSystem;
class VisibilitySystem;
class VisibilitySystemTimeSlicing;

// No system itself, but the argument of AutoNavigationSystem in the list below.
class SingleProbeSmoothingStrategy;

// Declared without a body: naming AutoNavigationSystem<X> as a type doesn't instantiate it, so its
// header can stay out. The same goes for the templates that follow.
template <class T>
class AutoNavigationSystem;
template <class T>
class MotionSystem;
template <class T>
class OverTimeStatusSystem;
template <class T>
class ShapeCollisionEventSystem;
template <class T>
class StatusFeedbackSystem;
template <class T>
class StatusSystem;
template <class T>
class UpdateStatsSystem;

namespace
{

using namespace Component::Motion;
using namespace Component::Motion::Circle;
using namespace Component::Motion::RingSegment;
using namespace Component::Motion::Sector;
using namespace Component::Motion::Space;
using namespace Component::Motion::Status;
using namespace Component::ShapeData;
using namespace Component::Stats;

// Collects types in the order of the calls; nothing here sorts them or drops duplicates, so a
// system must be added just once.
struct RunOrder
{
    std::vector<ECS::SystemType> Types;

    // The fold over the comma runs left to right, so Add<A, B>() appends A, then B.
    template <class... T>
    void Add()
    {
        (Types.push_back(ECS::SystemType::Of<T>()), ...);
    }

    // Takes a class template and adds it for the 16 modifier statuses, so
    // AddModifiers<StatusSystem> begins with StatusSystem<ModifierStatus<Soak>>. A modifier added
    // here reaches both StatusFeedbackSystem and StatusSystem, while its UpdateStatsSystem needs a
    // line of its own in StatsSystemGroup.
    template <template <class> class TSystem>
    void AddModifiers()
    {
        Add<TSystem<ModifierStatus<Soak>>, TSystem<ModifierStatus<Leech>>, TSystem<ModifierStatus<Attack>>,
            TSystem<ModifierStatus<Defence>>, TSystem<ModifierStatus<Mastery>>, TSystem<ModifierStatus<SpeedMax>>,
            TSystem<ModifierStatus<HealthMax>>, TSystem<ModifierStatus<Resistance>>,
            TSystem<ModifierStatus<AttackWeapon>>, TSystem<ModifierStatus<VisionRadius>>,
            TSystem<ModifierStatus<DefenceSkills>>, TSystem<ModifierStatus<DefenceWeapon>>,
            TSystem<ModifierStatus<Vulnerability>>, TSystem<ModifierStatus<CriticalAmount>>,
            TSystem<ModifierStatus<CriticalChance>>, TSystem<ModifierStatus<VisibilityRadius>>>();
    }
};

}

}

namespace Mechanic::Battle::Impl::Shared
{

// The blocks after the first don't run after the tick's end: MoveToClosestActorSystem stands below
// EndSimulationCommandBufferSystem, yet runs when MotionSystemGroup has its turn. A new group
// therefore needs two things, a line in its parent's block and a block of its own.
std::vector<ECS::SystemType> BattleRunOrder()
{
    using namespace System;

    // A group's members stand together; groups come in any order.
    RunOrder order;

    // a tick
    order.Add<ECS::BeginSimulationCommandBufferSystem>();
    order.Add<UpdateSimulationTimeSystem>(); // before all that reads the time
    order.Add<PlayerGodSpeed>();
    order.Add<TeammateSystem>();
    order.Add<LootCollectionHandler>();
    order.Add<LongDeadSystem>();
    order.Add<SleepSystem>();
    order.Add<PlayerPortalSystem>();
    order.Add<LootDropSystem>();
    order.Add<CooldownSystem>();
    order.Add<ChestSpawnSystem>();
    order.Add<BotDeploymentSystem>();
    order.Add<LootExchangeSystem>();
    order.Add<LootSpawnSystem>();
    order.Add<PlayerKillsUpdateSystem>();
    order.Add<MoveToGoalSystem>();
    order.Add<BotAstralWorldSystem>();
    order.Add<BotDebugStateHolder>();
    order.Add<OnDeathEffectSystem>();
    order.Add<MonsterSpawnSystem>();
    order.Add<SpawnProcessSystem>();
    order.Add<SummonActorSystem>();
    // Before TriggerSystemGroup, as that group declares, and before StatsSystemGroup, so pushes
    // are known when velocities are worked out.
    order.Add<MotionSystemGroup>();
    order.Add<StartLootTimerSystem>();
    // Between StartLootTimerSystem and FinishLootTimerSystem, so timers advance after the one and
    // before the other.
    order.Add<Timer::TimerSystemGroup>();
    order.Add<LootDropSpawnSystem>();
    order.Add<FinishLootTimerSystem>();
    order.Add<InstantPowerUpsSystem>();
    order.Add<BotTeamBlackboardSystem>();
    order.Add<UpdateIgnoreLootSystem>();
    order.Add<ExecuteAbilitySystem>();
    order.Add<UpdateThrowTimeSystem>();
    // It may add ExitingAstralWorld directly, without a command buffer, so ExitFromAstralSystem
    // further down already takes this tick's delta off the new exit timer.
    order.Add<AstralWorldSystem>();
    order.Add<UpdateLootCategorySystem>();
    // Whatever CommandsReceiveSystem leaves for this one waits until the next tick, as that system
    // comes after it.
    order.Add<CommandsProcessSystem>();
    order.Add<CommandsReceiveSystem>(); // input moves a fighter in this very tick
    order.Add<StatsSystemGroup>();
    // Contacts come before TriggerSystemGroup, which declares that it needs them first; the other
    // way round a hit would take effect a tick late.
    order.Add<CollisionSystemGroup>();
    order.Add<TriggerSystemGroup>();
    order.Add<SpatialBucketSystem>(); // those above see the buckets of the last tick
    // Its Declare asks for this place: after SpatialBucketSystem, before the mob, bot and effect
    // groups.
    order.Add<VisibilitySystemGroup>();
    order.Add<MobSystemGroup>();
    // What a bot decides here in tick 10 can give AutoNavigationGroup a direction in the same
    // tick, and the fighter walks it in tick 11.
    order.Add<BotSystemGroup>();
    order.Add<EffectSystemGroup>();
    order.Add<StaticEffectSpawnSystem>();
    order.Add<UpdateDeathZoneSystem>();
    // Before AstralWorldSpeedUpSystem and MaterialWorldPlayerInitializationSystem, which both look
    // for the InRealWorld that is given here.
    order.Add<ExitFromAstralSystem>();
    order.Add<AddEngineColliderSystem>();
    order.Add<TutorialSpawnStageSystem>();
    order.Add<AutoNavigationGroup>();           // its direction is walked in the next tick
    order.Add<UpdateActionPermissionsSystem>(); // after the statuses, for the next tick
    order.Add<ActorDeathNodeTriggerSystem>();
    order.Add<AstralWorldSpeedUpSystem>();
    order.Add<OffendedTargetsSystem>();
    order.Add<TutorialEquipmentStageSystem>();
    order.Add<TutorialGoToPointStageSystem>();
    order.Add<UpdateEngineCollidersShapeData>();
    order.Add<DeathZonePauseTimerTriggerSystem>();
    order.Add<DeathZoneChangeTimerTriggerSystem>();
    order.Add<UpdateEngineCollidersPositionSystem>(); // so hits are tested against the places of the last tick
    order.Add<MaterialWorldPlayerInitializationSystem>();
    // Nearly last, so its reports and snapshot cover what the groups above have done in this tick.
    order.Add<ECS::LateSimulationSystemGroup>();
    order.Add<ECS::EndSimulationCommandBufferSystem>();

    // MotionSystemGroup: effects push and turn their subjects
    order.Add<MoveToClosestActorSystem>();
    order.Add<MotionSystem<LateralMotion>>();
    order.Add<MotionSystem<PositionMotion>>();
    // A new status needs a StatusFeedbackSystem line here and a StatusSystem line in
    // StatusSystemGroup; both groups hold the same 13, plus the modifiers.
    order.Add<StatusFeedbackSystem<HealStatus>>();
    order.Add<StatusFeedbackSystem<StunStatus>>();
    order.Add<MotionSystem<RadiusToDestination>>();
    order.Add<StatusFeedbackSystem<DodgeStatus>>();
    order.Add<StatusFeedbackSystem<DamageStatus>>();
    order.Add<StatusFeedbackSystem<SilenceStatus>>();
    order.Add<MotionSystem<MaxRadiusToDestination>>();
    order.Add<MotionSystem<MinRadiusToDestination>>();
    order.Add<MotionSystem<RotateToDestination>>();
    order.Add<StatusFeedbackSystem<CustomShaderStatus>>();
    order.Add<StatusFeedbackSystem<InvisibilityStatus>>();
    order.Add<StatusFeedbackSystem<ReturnDamageStatus>>();
    order.Add<StatusFeedbackSystem<ConcentrationStatus>>();
    order.Add<StatusFeedbackSystem<ImmuneToStatusesStatus>>();
    order.Add<StatusFeedbackSystem<InvisibleInBushesStatus>>();
    order.Add<StatusFeedbackSystem<ImmuneToWeaponDamageStatus>>();
    order.Add<StatusFeedbackSystem<ImmuneToSpecialDamageStatus>>();
    // 13 statuses and 16 modifiers make 29 feedback systems. They run before StatusSystemGroup, so
    // what they find is at best what StatusSystem did in the last tick.
    order.AddModifiers<StatusFeedbackSystem>();

    // TimerSystemGroup
    order.Add<Timer::UpdateTimerSystem>();
    order.Add<Timer::UpdateServerTimeSystem>();

    // StatsSystemGroup: everything moves, then stats follow equipment and statuses
    order.Add<ShapeMoveSystem>();
    // Whatever reads SpeedMax in these first lines gets the value of the last tick, as
    // UpdateStatsSystem<SpeedMax> comes further down.
    order.Add<UpdateDesiredVelocitySystem>();
    order.Add<RopeSystem>(); // pulls before the step is made
    order.Add<UpdateActualVelocitySystem>();
    // The same 16 stats in the same order as in AddModifiers, with UpdateHealthSystem put in right
    // after HealthMax.
    order.Add<UpdateStatsSystem<Soak>>();
    order.Add<UpdateStatsSystem<Leech>>();
    order.Add<UpdateStatsSystem<Attack>>();
    order.Add<UpdateStatsSystem<Defence>>();
    order.Add<UpdateStatsSystem<Mastery>>();
    order.Add<UpdateStatsSystem<SpeedMax>>();
    order.Add<UpdateStatsSystem<HealthMax>>();
    order.Add<UpdateHealthSystem>(); // follows the maximum
    order.Add<UpdateStatsSystem<Resistance>>();
    order.Add<UpdateStatsSystem<AttackWeapon>>();
    order.Add<UpdateStatsSystem<VisionRadius>>();
    order.Add<UpdateStatsSystem<DefenceSkills>>();
    order.Add<UpdateStatsSystem<DefenceWeapon>>();
    order.Add<UpdateStatsSystem<Vulnerability>>();
    order.Add<UpdateStatsSystem<CriticalAmount>>();
    order.Add<UpdateStatsSystem<CriticalChance>>();
    order.Add<UpdateStatsSystem<VisibilityRadius>>();
    // Behind all 16 stats, so a new UpdateStatsSystem line belongs above it.
    order.Add<MarkStatsAsUpdated>();

    // CollisionSystemGroup: who touches what
    order.Add<DestroyCollisionEventsSystem>(); // those of the last tick
    order.Add<DeathZoneEffectSystem>();
    order.Add<ProjectileCollisionEventSystem>();
    // One line per shape type; a shape without one raises no events through
    // ShapeCollisionEventSystem.
    order.Add<ShapeCollisionEventSystem<RectShapeData>>();
    order.Add<ShapeCollisionEventSystem<CircleShapeData>>();
    order.Add<ShapeCollisionEventSystem<RingSegmentShapeData>>();

    // TriggerSystemGroup: what follows from contacts and health
    order.Add<PlayerGodMode>();
    order.Add<MissSystem>();
    order.Add<DelayDeathSystem>();
    order.Add<PlayerHealSystem>();
    order.Add<KnockDownSystem>();
    order.Add<StatusTriggerSystem>();
    order.Add<KnockDownDropSystem>();
    order.Add<AutoHealTriggerSystem>();
    order.Add<PlayerAutoHealSystem>();
    order.Add<DeathTriggerSystem>();
    // Below DeathTriggerSystem, so harm from here or from OneShotCollisionTriggerSystem meets that
    // system in the next tick.
    order.Add<DPSCollisionTriggerSystem>();
    order.Add<KnockDownStatisticsSystem>();
    order.Add<KnockDownRaiseSystem>();
    order.Add<SpectatorEnsuranceSystem>();
    order.Add<SpectatorChangeSystem>();
    order.Add<KnockDownDeathTriggerSystem>();
    order.Add<OneShotCollisionTriggerSystem>();

    // VisibilitySystemGroup: who sees whom
    order.Add<VisibilitySystem>();
    order.Add<VisibilityEventsSystem>();
    // Comes after VisibilitySystem, so a slice picked here can serve that system only in the next
    // tick; BotSystemTimeSlicing, in contrast, stands above the planning of its own tick.
    order.Add<VisibilitySystemTimeSlicing>();
    order.Add<CatchActorsAroundPlayersSystem>();
    order.Add<ConditionalVisibilitySystem>();
    order.Add<DistanceVisibilitySystem>();
    order.Add<SetActorsVisibilityToHumanPlayersSystem>();
    order.Add<VisibilityStatisticsSystem>();
    order.Add<BushesVisibilityStatusSystem>();

    // MobSystemGroup: monsters decide
    order.Add<AggroMobsSystem>();
    order.Add<UpdateMobBrain>();
    order.Add<MobCaptureSystem>();
    order.Add<MobRepulsionSystem>();
    order.Add<MobOneSkillStrategySystem>();
    order.Add<MobCircleSkillStrategySystem>();
    order.Add<MobMeleeRangedStrategySystem>();

    // BotSystemGroup: bots perceive, choose, plan and act
    order.Add<BotTeamsSystem>();
    order.Add<PreyMobsSystem>();
    order.Add<BotPresetSystem>();
    order.Add<BotMapEntitiesSystem>();
    order.Add<BotSystemTimeSlicing>();
    order.Add<BotAbilitiesSystem>();
    order.Add<BotCommanderSystem>();
    // After BotCommanderSystem and before the single bots' planning, so a squad's plan has had its
    // turn when its members choose.
    order.Add<BotSquadPlanRunnerSystem>();
    // From here the lines form a chain: blackboard, world state, goals, planner, plan runner,
    // movement. A link moved up would work with the last tick's result of the one it overtook.
    order.Add<BotBlackboardSystem>();
    order.Add<BotWorldStateSystem>();
    order.Add<BotGoalsSystem>();
    order.Add<BotPlannerSystem>();
    order.Add<BotPlanRunnerSystem>();
    order.Add<BotMovementSystem>();
    order.Add<BotConsumablesSystem>();
    order.Add<BotAbilitiesUseSystem>();

    // EffectSystemGroup: casts begin and end, effect graphs run
    order.Add<AutoAttackResumeSystem>();
    // Declared to run before CastingSystem, so a cast of this tick finds the aims already brought
    // up to date.
    order.Add<AimSystemGroup>();
    order.Add<UpdateSpoilerSystem>();
    order.Add<InterruptByDistanceSystem>();
    order.Add<ManualAttackInterruptSystem>();
    order.Add<ConcentrationInterruptSystem>();
    order.Add<CastingInterruptSystem>();
    order.Add<CastingSystem>(); // after all that may interrupt a cast
    order.Add<TutorialCastStageSystem>();
    order.Add<EffectSystem>(); // a cast's effect starts in the same tick
    // StatusSystemGroup declares that it comes after this one; the two may be parted by other
    // lines but not swapped.
    order.Add<LifecycleSystem>();
    order.Add<NodeLifecycleSystem>();
    order.Add<RepeaterNodeSystem>();
    order.Add<ConeSpreadEmitterSystem>();
    order.Add<DeactivationTimerSystem>();
    order.Add<StatusSystemGroup>();
    order.Add<AttackedByPlayerOrBossSystem>();

    // AimSystemGroup
    order.Add<DeleteAimSystem>();
    order.Add<DirectionLockSystem>();
    // After DeleteAimSystem, so an aim added here isn't swept away in the tick it was made.
    order.Add<AddAimSystem>();
    order.Add<RemoveManualCastingDirectionSystem>();
    order.Add<UpdateLookDirectionSystem>();

    // StatusSystemGroup
    order.Add<StatusSystem<HealStatus>>();
    order.Add<StatusSystem<StunStatus>>();
    order.Add<StatusSystem<DodgeStatus>>();
    order.Add<StatusSystem<DamageStatus>>();
    order.Add<StatusSystem<SilenceStatus>>();
    // Only HealStatus and DamageStatus have such a second system, each placed after the
    // StatusSystem of the same status.
    order.Add<OverTimeStatusSystem<HealStatus>>();
    order.Add<StatusSystem<CustomShaderStatus>>();
    order.Add<StatusSystem<InvisibilityStatus>>();
    order.Add<StatusSystem<ReturnDamageStatus>>();
    order.Add<StatusSystem<ConcentrationStatus>>();
    order.Add<OverTimeStatusSystem<DamageStatus>>();
    order.Add<StatusSystem<ImmuneToStatusesStatus>>();
    order.Add<StatusSystem<InvisibleInBushesStatus>>();
    order.Add<StatusSystem<ImmuneToWeaponDamageStatus>>();
    order.Add<StatusSystem<ImmuneToSpecialDamageStatus>>();
    order.AddModifiers<StatusSystem>();

    // AutoNavigationGroup
    order.Add<AutoNavigationSystem<SingleProbeSmoothingStrategy>>();

    // LateSimulationSystemGroup: results and reports
    order.Add<BattleStatusUpdateSystem>();
    order.Add<RefCounting::RefCountingGroup>();
    order.Add<PlayerDeathEventListenerSystem>();
    order.Add<PlayerTeamDeathHandlerSystem>();
    order.Add<DebugDisplaySystem>();
    // Children are brought to their parents only here, so systems above see a child where the last
    // tick left it, while the snapshot below gets it in its new place.
    order.Add<Transform::UpdateTransformSystem>();
    order.Add<SendSnapshotSystem>();                         // with final places, and before the events end
    order.Add<StatisticsEventSystem>();                      // the last tick's deaths, whose drops are rolled by now
    order.Add<Events::Impl::Server::EventComponentSystem>(); // ends the last tick's events
    // Both BattlePass handlers stand below EventComponentSystem, so they don't meet the events of
    // the last tick; StatisticsEventSystem, above it, does.
    order.Add<BattlePassMissEventHandlingSystem>();
    order.Add<BattlePassDeathEventHandlingSystem>();
    order.Add<SimulationIntervalAnalyticsSystem>();

    // RefCountingGroup: what nobody refers to is destroyed
    order.Add<RefCounting::ResetReferenceCount>();
    // Counts are rebuilt from zero in each tick: an entity with two referrers goes 0, 1, 2 and
    // stays, one with none remains at 0 and is destroyed. Destroying before this step would take
    // entities still in use.
    order.Add<RefCounting::IncrementReferencesSystem>();
    order.Add<RefCounting::DestroyUnusedReferences>();

    return order.Types;
}

}
