/*
 * Registers the components that the rest of the battle builds on: identity and team, space,
 * timers, reference counts, snapshots, events and static data. Register() calls
 * RegisterFoundationComponents() before the other groups, and this hands the same registration
 * object on to RegisterEvents() halfway.
 */
#include "battle/foundation/component_table/registration.h"
#include "battle/foundation/events/collision_payloads.h"
#include "battle/foundation/events/event_components.h"
#include "battle/foundation/events/health_changed_event.h"
#include "battle/foundation/events/replicated_payloads.h"
#include "battle/foundation/events/server_payloads.h"
#include "battle/foundation/factory/static_data.h"
#include "battle/foundation/identity/identity.h"
#include "battle/foundation/identity/team_id.h"
#include "battle/foundation/lifetime/reference_counter.h"
#include "battle/foundation/lifetime/timer.h"
#include "battle/foundation/replication/snapshot_components.h"
#include "battle/foundation/replication/test_components.h"
#include "battle/foundation/space/space_components.h"
#include "battle/foundation/space/transform_component.h"
#include "battle/foundation/space/update_transform_system.h"
#include "config/ab/features_data.h"
#include "config/forward.h"

namespace Mechanic::Battle
{

namespace
{

void RegisterEvents(ComponentRegistration& types)
{
    using namespace Events;
    using namespace Events::Payload;

    // Events has an Impl namespace of its own, so with the using directive above a plain Impl
    // would be ambiguous between that one and Mechanic::Battle::Impl.
    types.Add<EventComponent, Events::Impl::Server::EventImportance, EventPosition, EventSubject>();
    // Every payload of this group is among the replicated names.
    types.Add<AbilityCooldownChangedEvent, AbilityCooldownEvent, AbilityCooldownUndoEvent, AbilityExecutionEvent,
              AutoLootTimerEvent, DamageEvent, DeathEvent, DestroyIdentityEvent, HealthChangedEvent, ImmuneEvent,
              LootPickedUpEvent, MissEvent, StatusAppliedEvent, VFxForDurationEvent>();
    // Neither these nor the collision events below are replicated. One that gets a Serialize also
    // needs its name in ReplicatedNames.
    types.Add<AbortCaptureEvent, ActorAttackedEvent, CaptureEvent, ContestCaptureEvent, InterruptCastingEvent,
              InterruptConcentrationEvent, LootExchangeEvent, ReleaseFromCaptivityEvent>();
    types.Add<OnEnterCollisionEvent, OnExitCollisionEvent, OnStayCollisionEvent, OneShotCollisionEvent>();
}

}

void RegisterFoundationComponents(ComponentRegistration& types)
{
    using namespace Impl::Shared;
    using namespace Impl::Shared::Component;

    types.Add<Identity, Subject, Teams::TeamId>();
    types.Add<Space::TransformComponent, Space::TagWorldPositionId, ColliderRadius, SleepRadius, DestroyAfterFadeOut>();
    types.Add<System::Transform::UpdateTransformSystem::TagWasDisabled>();
    types.Add<Timer::Timer, Timer::TagTimerOver, Timer::ServerTime>();
    types.Add<RefCounting::ReferenceCounter, RefCounting::SmartReference>();
    types.Add<Snapshot::TagPlayer, Snapshot::TagMainPlayer, Snapshot::TagBattleWin,
              Snapshot::LastAcknowledgedFrameComponent, Snapshot::VisibleByComponent, Snapshot::VisibleToEnemiesOf>();
    RegisterEvents(types);

    types.Add<App::Client::Shared::ABTesting::FeaturesData>();
    // A resource id can write itself to a stream, as ActorIdComponent shows, but AddInstances
    // keeps it out of the replicated types.
    types.AddInstances<ResourceId<Configs::ScenarioConfig>>();
    types.Add<TagServerStaticData, ServerGlobalSettingsComponent, ClientGlobalSettingsComponent, BattleRandomSeed,
              BattleStatus, NextPlayerId>();
    // All three stand in the list of replicated names, so dropping this line would make the
    // registration throw.
    types.Add<TestComponent1, TestComponent2, TestComponent3>();
}

}
