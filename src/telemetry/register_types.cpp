/*
 * Enters the telemetry types into the engine's type table: server events, client events, then
 * stored session data and scene components. One public function calls two private helpers, one for
 * each side, and adds the rest itself. Nothing is kept here; the result is entirely in the table
 * passed in.
 */
#include "telemetry/register_types.h"

#include "engine/describe/type_builder.h"
#include "telemetry/client/battle_events.h"
#include "telemetry/client/client_statistics_emitter_facade.h"
#include "telemetry/client/client_statistics_initializer.h"
#include "telemetry/client/stat_event_behaviours.h"
#include "telemetry/server/battle_events.h"
#include "telemetry/server/stat_api_testing_behavior.h"
#include "telemetry/upload/statistics_auto_dispatch_behavior.h"

namespace App::Statistics
{

namespace
{

// The using directive stays inside the function, so that unqualified event names here are looked
// up among the server's and not the client's.
void AddServerEvents(Lib::Engine::TypeTable& types)
{
    using namespace Server::Events;
    // These two enums are the types of members of ActorCaptureEvent, and are listed ahead of it.
    types.Add<Mechanic::Battle::Impl::Server::CaptureSubType>();
    types.Add<Mechanic::Battle::Impl::Server::CaptureReason>();
    // The base of the server events below, each of which names it, or ADefeatEvent, in its
    // Describe.
    types.Add<BattleEventBase>();
    types.Add<BattleStartEvent>();
    types.Add<BattleFinishEvent>();
    types.Add<BattlePerformanceStatsEvent>();
    types.Add<PlayerDeployEvent>();
    types.Add<PlayerStatisticsEvent>();
    // Not an event in itself: it holds the members shared by the two entries that follow, and
    // stands before them as their base.
    types.Add<ADefeatEvent>();
    types.Add<ActorDeathEvent>();
    types.Add<ActorFallEvent>();
    types.Add<RaiseAttemptFinishEvent>();
    types.Add<LootCollectEvent>();
    types.Add<AbilityExecuteEvent>();
    types.Add<ActorInvisibilityEndedEvent>();
    types.Add<ActorCaptureEvent>();
    types.Add<BattleBotGeneratorEvent>();
}

// The client's counterpart of AddServerEvents. Qualifiers such as Flow and Meta are resolved
// inside Client::Events, so a new event needs its group's name in front.
void AddClientEvents(Lib::Engine::TypeTable& types)
{
    using namespace Client::Events;
    // The entries with Base in their names lead the list, as on the server's side.
    types.Add<AnonymousClientEventBase>();
    types.Add<ClientEventBase>();
    types.Add<ClientBattleEventBase>();
    types.Add<DeviceMembers>();
    types.Add<Flow::InstallEvent>();
    types.Add<Flow::RegistrationEvent>();
    types.Add<Flow::AuthorizationEvent>();
    types.Add<Flow::SessionStartEvent>();
    types.Add<Flow::SessionFinishEvent>();
    types.Add<Flow::SmallErrorEvent>();
    types.Add<Flow::DownloadStartEvent>();
    types.Add<Flow::DownloadFinishEvent>();
    types.Add<Flow::StartClassSelectedEvent>();
    types.Add<Flow::FriendRequestEvent>();
    types.Add<Flow::SquadInviteEvent>();
    types.Add<Debug::DebugEvent>();
    types.Add<Meta::SpawnPointSelectEvent>();
    types.Add<Meta::BattleDeployEvent>();
    types.Add<Meta::FrameStatisticsEvent>();
    types.Add<Meta::BattleNetworkingStatisticsEvent>();
    types.Add<BattleTutorial::BattleTutorialStepEvent>();
    types.Add<Meta::ScreenOpenEvent>();
    types.Add<Meta::PopupShowEvent>();
    types.Add<Meta::PopupHideEvent>();
    types.Add<Meta::PopupButtonClickEvent>();
    types.Add<Meta::ButtonClick>();
    types.Add<Meta::FocusEvent>();
    types.Add<Meta::ScrollEvent>();
    types.Add<Meta::OfferPreviewShowed>();
    types.Add<Meta::NameChangedEvent>();
    types.Add<Meta::TutorialShow>();
    types.Add<Meta::TutorialFinish>();
    types.Add<Meta::SceneLoadStart>();
    types.Add<Meta::SceneLoadComplete>();
    types.Add<Meta::SceneActivated>();
    types.Add<Meta::ClientRateUsShowEvent>();
    types.Add<Meta::ClientRateUsSendEvent>();
    types.Add<Meta::MobileNotificationCreateEvent>();
    types.Add<Meta::MobileNotificationRespondEvent>();
    types.Add<Meta::PushPermissionEvent>();
    types.Add<Meta::MetaTutorialStep>();
    types.Add<Meta::MetaTutorialInterrupt>();
    types.Add<Meta::ChatMessageSent>();
    types.Add<Meta::MicroLeagueEvent>();
}

}

// Adds both sides' events whatever process it runs in, so client and server code get the same
// table from it.
void RegisterTelemetryTypes(Lib::Engine::TypeTable& types)
{
    AddServerEvents(types);
    AddClientEvents(types);

    using namespace Client;
    // From here on come types that are not events: first the data of a session and of local
    // statistics, then behaviours.
    types.Add<ClientSession::ProfileInfo>();
    types.Add<ClientSession::PastEvent>();
    types.Add<ClientLocalStatistics::LocalStatisticsToSave>();
    types.Add<StatisticsAutoDispatchBehavior>();
    types.Add<FrameStatsAccumulationBehaviour>();
    types.Add<ClientStatisticsInitializer>();
    types.Add<ButtonTypeObject>();
    // The type of the field _autoFillReasonFor in AStatEventBehaviour. Each such instantiation is
    // a type of its own, so a reference to another interface is not covered by this entry.
    types.Add<Lib::Engine::InterfaceObjectRef<Lib::Engine::UI::Routing::IReasonHolder>>();
    // The base of the click and toggle reporters, which follow it. The popup reporter derives from
    // SceneBehaviour directly.
    types.Add<AStatEventBehaviour>();
    types.Add<ButtonClickStatEventBehaviour>();
    types.Add<ToggleSelectedStatEventBehaviour>();
    types.Add<PopupShownStatEventBehaviour>();
    types.Add<Statistics::Events::StatApiTestingBehavior>();
}

}
