#pragma once

#include "config/meta/notification_group.h"
#include "config/meta/rate_us_trigger_states.h"
#include "engine/base/vectors.h"
#include "engine/loop/own_fibers.h"
#include "telemetry/client/client_local_statistics.h"
#include "telemetry/client/client_session.h"
#include "telemetry/client/flow_events.h"
#include "telemetry/client/frame_statistics.h"
#include "telemetry/client/meta_events.h"

#include <optional>
#include <string>
#include <string_view>

namespace App::Client::Meta::States
{

struct MicroLeagueState;

}

namespace App::Statistics::Client
{

// All that a client reports, one operation for each event. Only the install and debug events leave before the login.
class ClientStatisticsEmitterFacade final : public ClientSession
{
public:
    using Reason = std::optional<std::string>;

    // in real seconds after the deployment
    static constexpr double FRAME_STAT_EARLY_DELAY = 1;
    static constexpr double FRAME_STAT_EARLY_DURATION = 10;

    ClientLocalStatistics LocalStatistics;

    ClientStatisticsEmitterFacade(std::shared_ptr<IStatisticsEventEmitter> emitter, Lib::Engine::Guid installId,
                                  Lib::Engine::Guid sessionId,
                                  Lib::Engine::Ref<FrameStatsAccumulationBehaviour> frameStatAccumulator,
                                  ClientLocalStatistics localStatistics);

    // at a pause or quit
    void AppClosed();

    // start and login
    void Installed();
    void RegistrationFinished();
    void Authorized();
    void StartClassSelected(std::string_view classId, bool changedName, std::string_view genderId);
    void StartedDownload(std::string_view content, std::int32_t size);
    void FinishedDownload(std::string_view content, bool isSuccess);
    void SmallError(std::string_view error);
    void SendDebugEvent(Lib::Basis::DebugEvent::ActionType action, std::optional<std::string> message, bool flush);

    // Screens. The same one twice in a row is reported once.
    void ScreenOpen(std::string_view screenId, Reason reason = {});
    void PopupShow(std::string_view popupId, Reason reason = {});
    void PopupHide(std::string_view popupId);
    void PopupButtonClick(std::string_view buttonId, std::string_view buttonType);
    void ButtonClick(std::string_view buttonType, std::string_view buttonId);
    void Focus(std::string_view contentId);
    void Scroll(float distance);
    void PreviewShowed(std::string_view offerId, std::string_view offerType);
    void SceneLoadStart(std::string_view sceneName);
    void SceneLoadComplete(std::string_view sceneName);
    void SceneActivated(std::string_view sceneName);

    // tutorials
    void TutorialShow(std::string_view tutorialId);
    void TutorialHide(std::string_view tutorialId, bool isSkipped);
    void MetaTutorialStep(std::string_view stepId, Events::StepStatus status);
    void BattleTutorialStep(std::string_view stepId, Events::StepStatus status);
    // Always held back, since it may be the last thing before a quit: what is stored then is sent later.
    void MetaTutorialInterrupt(std::string_view scriptId, Events::Meta::MetaTutorialInterrupt::InterruptReason reason);

    // among other players
    void NameChanged(std::string_view newName);
    void FriendshipRequestedFromList(std::string_view receiverId, std::string_view requestId,
                                     Events::Flow::FriendsRequestType requestType);
    void FriendInvitedInSquad(std::string_view receiverId, std::string_view squadId,
                              Events::Flow::SquadInviteType inviteType);
    void ChatMessageSent();
    void MicroLeagueEvent(Events::Meta::MicroLeagueEvent::EventType type,
                          const App::Client::Meta::States::MicroLeagueState& state);

    // Ratings and notifications. A rate of 0 is a window closed without one.
    void RateUsOpen(Mechanic::Battle::Impl::Shared::Configs::RateUsTriggerStates trigger);
    void RateApp(std::int32_t rate);
    void MobileNotificationCreated(Notifications::NotificationGroupEnum group);
    void MobileNotificationResponded(Notifications::NotificationGroupEnum group);
    void PushPermissionStatus(bool enabled);

    // Between these two, events carry the battle's id. The end reports the frames since the deployment.
    void BattleStarted(std::string battleId);
    void FinishedBattle();

    void SpawnPointSelected(std::string_view pointId, Lib::Engine::Vector2 coords);
    // also begins to measure frames, with an early report
    void DeployedToBattle(bool isManually);
    void StartedReconnecting();
    void SendFrameStats();

    void RecordNetworkLatency(float latencyMs) { _pingStats.Record(latencyMs); }
    void RecordCommandLatency(float latencyMs) { _commandLatencyStats.Record(latencyMs); }
    // what was recorded since the last report, if anything
    void SendBattleNetworkingStats();

private:
    template <class TEvent>
    EmitEventScope<TEvent> BattleEventTransaction();

    Lib::Engine::Fiber ReportEarlyFrames();

    Lib::Engine::Ref<FrameStatsAccumulationBehaviour> _frameStatAccumulator;
    std::optional<std::string> _battleId;
    FixedMemoryNumberStatistics _pingStats{200, 1000};
    FixedMemoryNumberStatistics _commandLatencyStats{200, 2000};
    std::optional<std::string> _lastOpenedScreenId;
    Lib::Engine::OwnFibers _fibers;
};

}
