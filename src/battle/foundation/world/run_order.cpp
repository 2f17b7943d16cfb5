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

class SingleProbeSmoothingStrategy;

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

struct RunOrder
{
    std::vector<ECS::SystemType> Types;

    template <class... T>
    void Add()
    {
        (Types.push_back(ECS::SystemType::Of<T>()), ...);
    }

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

std::vector<ECS::SystemType> BattleRunOrder()
{
    using namespace System;

    // a group's members stand together; groups come in any order
    RunOrder order;
    order.Add<ECS::BeginSimulationCommandBufferSystem, UpdateSimulationTimeSystem, PlayerGodSpeed, TeammateSystem,
              LootCollectionHandler, LongDeadSystem, SleepSystem, PlayerPortalSystem, LootDropSystem, CooldownSystem,
              ChestSpawnSystem, BotDeploymentSystem, LootExchangeSystem, LootSpawnSystem, PlayerKillsUpdateSystem,
              MoveToGoalSystem, BotAstralWorldSystem, OnDeathEffectSystem, MonsterSpawnSystem, SpawnProcessSystem,
              SummonActorSystem, MotionSystemGroup, StartLootTimerSystem, Timer::TimerSystemGroup, LootDropSpawnSystem,
              FinishLootTimerSystem, InstantPowerUpsSystem, BotTeamBlackboardSystem, UpdateIgnoreLootSystem,
              ExecuteAbilitySystem, UpdateThrowTimeSystem, AstralWorldSystem, UpdateLootCategorySystem,
              CommandsProcessSystem, CommandsReceiveSystem, StatsSystemGroup, CollisionSystemGroup, TriggerSystemGroup,
              SpatialBucketSystem, VisibilitySystemGroup, MobSystemGroup, BotSystemGroup, EffectSystemGroup,
              StaticEffectSpawnSystem, UpdateDeathZoneSystem, ExitFromAstralSystem, AddEngineColliderSystem,
              TutorialSpawnStageSystem, AutoNavigationGroup, UpdateActionPermissionsSystem, ActorDeathNodeTriggerSystem,
              AstralWorldSpeedUpSystem, OffendedTargetsSystem, TutorialEquipmentStageSystem,
              TutorialGoToPointStageSystem, UpdateEngineCollidersShapeData, DeathZonePauseTimerTriggerSystem,
              DeathZoneChangeTimerTriggerSystem, UpdateEngineCollidersPositionSystem,
              MaterialWorldPlayerInitializationSystem, ECS::LateSimulationSystemGroup,
              ECS::EndSimulationCommandBufferSystem>();

    order.Add<MoveToClosestActorSystem, MotionSystem<LateralMotion>, MotionSystem<PositionMotion>,
              StatusFeedbackSystem<HealStatus>, StatusFeedbackSystem<StunStatus>, MotionSystem<RadiusToDestination>,
              StatusFeedbackSystem<DodgeStatus>, StatusFeedbackSystem<DamageStatus>,
              StatusFeedbackSystem<SilenceStatus>, MotionSystem<MaxRadiusToDestination>,
              MotionSystem<MinRadiusToDestination>, MotionSystem<RotateToDestination>,
              StatusFeedbackSystem<CustomShaderStatus>, StatusFeedbackSystem<InvisibilityStatus>,
              StatusFeedbackSystem<ReturnDamageStatus>, StatusFeedbackSystem<ConcentrationStatus>,
              StatusFeedbackSystem<ImmuneToStatusesStatus>, StatusFeedbackSystem<InvisibleInBushesStatus>,
              StatusFeedbackSystem<ImmuneToWeaponDamageStatus>, StatusFeedbackSystem<ImmuneToSpecialDamageStatus>>();
    order.AddModifiers<StatusFeedbackSystem>();

    order.Add<Timer::UpdateTimerSystem, Timer::UpdateServerTimeSystem>();

    order.Add<ShapeMoveSystem, UpdateDesiredVelocitySystem, RopeSystem, UpdateActualVelocitySystem,
              UpdateStatsSystem<Soak>, UpdateStatsSystem<Leech>, UpdateStatsSystem<Attack>, UpdateStatsSystem<Defence>,
              UpdateStatsSystem<Mastery>, UpdateStatsSystem<SpeedMax>, UpdateStatsSystem<HealthMax>, UpdateHealthSystem,
              UpdateStatsSystem<Resistance>, UpdateStatsSystem<AttackWeapon>, UpdateStatsSystem<VisionRadius>,
              UpdateStatsSystem<DefenceSkills>, UpdateStatsSystem<DefenceWeapon>, UpdateStatsSystem<Vulnerability>,
              UpdateStatsSystem<CriticalAmount>, UpdateStatsSystem<CriticalChance>, UpdateStatsSystem<VisibilityRadius>,
              MarkStatsAsUpdated>();

    order.Add<DestroyCollisionEventsSystem, DeathZoneEffectSystem, ProjectileCollisionEventSystem,
              ShapeCollisionEventSystem<RectShapeData>, ShapeCollisionEventSystem<CircleShapeData>,
              ShapeCollisionEventSystem<RingSegmentShapeData>>();

    order.Add<PlayerGodMode, MissSystem, DelayDeathSystem, PlayerHealSystem, KnockDownSystem, StatusTriggerSystem,
              KnockDownDropSystem, AutoHealTriggerSystem, PlayerAutoHealSystem, DeathTriggerSystem,
              DPSCollisionTriggerSystem, KnockDownStatisticsSystem, KnockDownRaiseSystem, SpectatorEnsuranceSystem,
              SpectatorChangeSystem, KnockDownDeathTriggerSystem, OneShotCollisionTriggerSystem>();

    order.Add<VisibilitySystem, VisibilityEventsSystem, VisibilitySystemTimeSlicing, CatchActorsAroundPlayersSystem,
              ConditionalVisibilitySystem, DistanceVisibilitySystem, SetActorsVisibilityToHumanPlayersSystem,
              VisibilityStatisticsSystem, BushesVisibilityStatusSystem>();

    order.Add<AggroMobsSystem, UpdateMobBrain, MobCaptureSystem, MobRepulsionSystem, MobOneSkillStrategySystem,
              MobCircleSkillStrategySystem, MobMeleeRangedStrategySystem>();

    order.Add<BotTeamsSystem, PreyMobsSystem, BotPresetSystem, BotMapEntitiesSystem, BotSystemTimeSlicing,
              BotAbilitiesSystem, BotCommanderSystem, BotSquadPlanRunnerSystem, BotBlackboardSystem,
              BotWorldStateSystem, BotGoalsSystem, BotPlannerSystem, BotPlanRunnerSystem, BotMovementSystem,
              BotConsumablesSystem, BotAbilitiesUseSystem>();

    order.Add<AutoAttackResumeSystem, AimSystemGroup, UpdateSpoilerSystem, InterruptByDistanceSystem,
              ManualAttackInterruptSystem, ConcentrationInterruptSystem, CastingInterruptSystem, CastingSystem,
              TutorialCastStageSystem, EffectSystem, LifecycleSystem, NodeLifecycleSystem, RepeaterNodeSystem,
              ConeSpreadEmitterSystem, DeactivationTimerSystem, StatusSystemGroup, AttackedByPlayerOrBossSystem>();

    order.Add<DeleteAimSystem, DirectionLockSystem, AddAimSystem, RemoveManualCastingDirectionSystem,
              UpdateLookDirectionSystem>();

    order.Add<StatusSystem<HealStatus>, StatusSystem<StunStatus>, StatusSystem<DodgeStatus>, StatusSystem<DamageStatus>,
              StatusSystem<SilenceStatus>, OverTimeStatusSystem<HealStatus>, StatusSystem<CustomShaderStatus>,
              StatusSystem<InvisibilityStatus>, StatusSystem<ReturnDamageStatus>, StatusSystem<ConcentrationStatus>,
              OverTimeStatusSystem<DamageStatus>, StatusSystem<ImmuneToStatusesStatus>,
              StatusSystem<InvisibleInBushesStatus>, StatusSystem<ImmuneToWeaponDamageStatus>,
              StatusSystem<ImmuneToSpecialDamageStatus>>();
    order.AddModifiers<StatusSystem>();

    order.Add<AutoNavigationSystem<SingleProbeSmoothingStrategy>>();

    order.Add<BattleStatusUpdateSystem, RefCounting::RefCountingGroup, PlayerDeathEventListenerSystem,
              PlayerTeamDeathHandlerSystem, DebugDisplaySystem, Transform::UpdateTransformSystem, SendSnapshotSystem,
              Events::Impl::Server::EventComponentSystem, StatisticsEventSystem, BattlePassMissEventHandlingSystem,
              BattlePassDeathEventHandlingSystem, SimulationIntervalAnalyticsSystem>();

    order.Add<RefCounting::ResetReferenceCount, RefCounting::IncrementReferencesSystem,
              RefCounting::DestroyUnusedReferences>();
    return order.Types;
}

}
