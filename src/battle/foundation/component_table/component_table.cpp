/*
 * Registers the battle's component types once and keeps the replicated ones together with the
 * names that peers agree on. Either public function leads to the one static table, whose first use
 * runs Register(). That passes a single ComponentRegistration through six functions, which
 * register their types and collect those with a Serialize, and then hands the collection and the
 * written names to ReplicatedTypes.
 */
#include "battle/foundation/component_table/component_table.h"

#include "battle/foundation/component_table/registration.h"

namespace Mechanic::Battle
{

namespace
{

// Peers agree on these. Written down a second time, because a type that gains or loses its Serialize by
// mistake would shift the ids of all behind it.
constexpr std::string_view ReplicatedNames[] = {
    "AbilityCooldownChangedEvent",
    "AbilityCooldownEvent",
    "AbilityCooldownUndoEvent",
    "AbilityExecutionEvent",
    "ActionPermissions",
    "ActorIdComponent",
    "ActualVelocity",
    "AttackRadius",
    "AttackedByPlayerOrBoss",
    "AudioEffect",
    "AutoAimPrimaryCandidateHolder",
    "AutoAimSecondaryCandidateHolder",
    "AutoAttack",
    "AutoLootTimerEvent",
    "BattleRandomSeed",
    "BattleStatus",
    "CanSeeInsideBuildings",
    "CaptureProgressComponent",
    "CaptureSourceComponent",
    "CaptureTargetComponent",
    "CastingComponent",
    "CircleVfxScalerData",
    "ColliderRadius",
    "ConcentrationStatus",
    "CustomShaderStatus",
    "DamageEvent",
    "DeathEvent",
    "DeathZone",
    "DesiredVelocity",
    "DestroyAfterFadeOut",
    "DestroyIdentityEvent",
    "EndingSpawnProcess",
    "EquippedItems",
    "EventComponent",
    "EventPosition",
    "ExitingAstralWorld",
    "ExternalVelocity",
    "FeedbackComponent",
    "Health",
    "HealthChangedEvent",
    "HealthMax",
    "HumanPlayerId",
    "Identity",
    "ImmuneEvent",
    "InAstralWorld",
    "InRealWorld",
    "InSpawnProcess",
    "InvisibilityStatus",
    "LastAcknowledgedFrameComponent",
    "LootComponent",
    "LootPickedUpEvent",
    "LootSpawnEvent",
    "ManualAttack",
    "MissEvent",
    "PlayerClassComponent",
    "PlayerKills",
    "PlayerPortal",
    "PrimaryAutoAim",
    "ProjectileVfxScalerData",
    "RaiseCountdownTimer",
    "RectVfxScalerData",
    "ReferenceToSpoilerComponent",
    "RingSegmentVfxScalerData",
    "SecondaryAutoAim",
    "SeenByHumanPlayers",
    "ServerTime",
    "SilenceStatus",
    "Spectator",
    "SpeedMax",
    "SpoilerComponent",
    "StatusAppliedEvent",
    "StatusFeedbackComponent",
    "StatusTarget",
    "TagActorVisibleOnMinimap",
    "TagAlive",
    "TagAlwaysVisibleOnBattleMap",
    "TagAlwaysVisibleOnMinimap",
    "TagBattleWin",
    "TagCaptured",
    "TagDead",
    "TagKnockedDown",
    "TagMainPlayer",
    "TagPlayer",
    "TagWorldPositionId",
    "TeamId",
    "TestComponent1",
    "TestComponent2",
    "TestComponent3",
    "ThrowToGoal",
    "TransformComponent",
    "VFxForDurationEvent",
    "VfxRopeComponent",
    "VisibilityRadius",
    "VisualDirectionLock",
};

// The groups are added in an order of their own: Identity comes first but stands in the middle of
// ReplicatedNames, which is sorted by character code, capitals before small letters (AttackRadius
// before AttackedByPlayerOrBoss). A type that gains a Serialize needs its name in that list too,
// or the first registration throws.
Lib::Engine::ECS::Serialization::ReplicatedTypes Register()
{
    ComponentRegistration types;
    RegisterFoundationComponents(types);
    RegisterFighterComponents(types);
    RegisterStatusComponents(types);
    RegisterObjectComponents(types);
    RegisterServerComponents(types);
    RegisterClientComponents(types);
    return {std::move(types.Replicated), ReplicatedNames};
}

}

void RegisterBattleComponents() { ReplicatedBattleTypes(); }

const Lib::Engine::ECS::Serialization::ReplicatedTypes& ReplicatedBattleTypes()
{
    // The language runs this initializer once even when several threads arrive together. If
    // Register() throws, the table stays unset and the next call runs it again from the start.
    static const auto types = Register();
    return types;
}

}
