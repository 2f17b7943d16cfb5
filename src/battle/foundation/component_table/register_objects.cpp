/*
 * Registers the components of monsters, chests and summoned actors, of effects with their
 * triggers, shapes and motions, and of loot, death zones, portals and spectators.
 * RegisterObjectComponents() runs the two local helpers first and then adds its own types, all
 * into one registration object. AddCleanup is for types whose data has to outlast the entity; like
 * Add it replicates whatever has a Serialize, while AddInstances never does.
 */
#include "battle/abilities/contacts/dodged_collision_events.h"
#include "battle/abilities/contacts/engine_collider_state.h"
#include "battle/abilities/contacts/previous_transform.h"
#include "battle/abilities/effects/effect_system.h"
#include "battle/abilities/effects/graph_node_reference.h"
#include "battle/abilities/nodes/flow/convert_trigger_to_action_node.h"
#include "battle/abilities/nodes/health/apply_status.h"
#include "battle/abilities/nodes/motion/move_to_goal_system.h"
#include "battle/foundation/component_table/registration.h"
#include "battle/foundation/components/actor_components.h"
#include "battle/foundation/components/audio_effect.h"
#include "battle/foundation/components/death_zone_components.h"
#include "battle/foundation/components/effect_components.h"
#include "battle/foundation/components/lifecycle_components.h"
#include "battle/foundation/components/loot_components.h"
#include "battle/foundation/components/mob_components.h"
#include "battle/foundation/components/motion_components.h"
#include "battle/foundation/components/shape_components.h"
#include "battle/foundation/components/spectation_components.h"
#include "battle/foundation/components/trigger_components.h"
#include "battle/foundation/components/tutorial_components.h"
#include "battle/match/loot/loot_spawn_event.h"
#include "battle/match/spoilers/spoiler_components.h"
#include "engine/ecs/buffer.h"

namespace Mechanic::Battle
{

namespace
{

using namespace Impl::Shared::Component;
using Lib::Engine::ECS::Buffer;

void RegisterActors(ComponentRegistration& types)
{
    {
        using namespace Actor;
        // The three map tags are replicated because they have a Serialize, though its body is
        // empty. Removing that function as useless would take them out of the replicated types and
        // make the registration throw. The strategies have none.
        types.Add<ActorIdComponent, TagActorVisibleOnMinimap, TagAlwaysVisibleOnBattleMap, TagAlwaysVisibleOnMinimap,
                  MobOneSkillStrategyComponent, MobCircleSkillStrategyComponent, MobMeleeRangedStrategyComponent>();
    }
    {
        using namespace Spawn;
        // Only the first two have a Serialize, so replication carries the spawn phases but not the
        // summon's durations, owner or references.
        types.Add<InSpawnProcess, EndingSpawnProcess, SummonDuration, SummonActorId, KillsOwner,
                  ActorSpawnReferenceComponent, ActorDeathReferenceComponent, TagActorPreview, TagSummonedActor>();
    }
    {
        using namespace Mob;
        // TagCaptured and the three capture components are replicated, TagMonster and TagChest are
        // not.
        types.Add<AttackRadius, TagMonster, TagChest, CaptureTargetComponent, CaptureProgressComponent,
                  CaptureSourceComponent, TagCaptured>();
        // With Add instead, the state of a brain would go together with its monster's entity, and
        // nothing could be read from it afterwards.
        types.AddCleanup<Prey, StateBrainSeekingOfAim, StateBrainChasingOfAim, StateBrainAttackOfAim,
                         StateBrainReturnToSpawner, StateBrainWaitingForReturnCooldown>();
    }
}

void RegisterEffects(ComponentRegistration& types)
{
    {
        using namespace Effect;
        types.AddCleanup<EffectComponent>();
        // FeedbackComponent, VfxRopeComponent and AudioEffect are replicated, RopeComponent is
        // not.
        types.Add<EffectReferenceComponent, GraphNodeReference, FeedbackComponent, TagFeedbackLooping, RopeComponent,
                  VfxRopeComponent, StaticEffectSpawner, Impl::Shared::System::EffectSystem::EffectActiveComponent,
                  App::Client::Battle::Audio::AudioEffect>();
    }
    {
        using namespace Lifecycle;
        // Lifecycle is spelled in full because the bare name could mean the namespace or the type
        // in it, both visible here through using directives.
        types.Add<TimelineComponent, TimelineReferenceComponent, Impl::Shared::Component::Lifecycle::Lifecycle,
                  DeactivationTimer, TagActivateRequest, TagActivated>();
    }
    {
        using namespace Trigger;
        types.Add<RepeaterTimer, ConeSpreadEmitter, TriggerHitsLimiter, ShapeContactSettings, TagCollisionTriggerTarget,
                  Impl::Shared::Graph::ConvertTriggerToActionNode::OneTimeTrigger>();
        types.AddInstances<Buffer<TriggerHitsLimits>, Impl::Shared::Graph::ApplyStatus::StatusHolders>();
    }
    {
        using namespace ShapeData;
        using namespace ScalerData;
        // Only the four scaler types are replicated, not the shapes themselves.
        types.Add<CircleShapeData, RectShapeData, RingSegmentShapeData, ProjectileComponent, ShapeCommonComponent,
                  CircleVfxScalerData, RectVfxScalerData, RingSegmentVfxScalerData, ProjectileVfxScalerData>();
    }
    // ThrowToGoal is the only replicated one of these eleven.
    types.Add<Motion::Circle::RadiusToDestination, Motion::Sector::MaxRadiusToDestination,
              Motion::Sector::MinRadiusToDestination, Motion::RingSegment::RotateToDestination,
              Motion::Space::LateralMotion, Motion::Space::PositionMotion, Motion::Space::MoveToGoal,
              Motion::Space::MoveToClosestActor, Motion::Space::ThrowToGoal,
              Impl::Shared::System::MoveToGoalSystem::MoveToPositionState,
              Impl::Shared::System::MoveToGoalSystem::MoveInDirectionState>();

    // The collider state remains after its entity, while PreviousTransform is an ordinary
    // component and ends with it.
    types.AddCleanup<Collider::EngineColliderStateComponent>();
    types.Add<Collider::PreviousTransform>();
    types.Add<Events::Payload::OnEnterDodgedCollisionEvent, Events::Payload::OnStayDodgedCollisionEvent>();
}

}

void RegisterObjectComponents(ComponentRegistration& types)
{
    RegisterActors(types);
    RegisterEffects(types);

    types.Add<Loot::LootComponent, Loot::LootOriginComponent, Events::Payload::LootSpawnEvent>();
    types.AddInstances<Buffer<Loot::IgnoringLoot>>();
    types.Add<Casting::SpoilerComponent, Casting::ReferenceToSpoilerComponent>();
    // The zone itself is replicated, its two timer tags are not.
    types.Add<DeathZone::DeathZone, DeathZone::TagTimerDeathZoneChange, DeathZone::TagTimerDeathZonePause>();
    types.Add<PlayerPortal::PlayerPortal, Spectation::Spectator, Spectation::SpectatorScrollCommand>();
    types.Add<Impl::Server::Component::StageID>();
}

}
