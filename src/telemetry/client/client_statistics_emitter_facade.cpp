/*
 * Turns what happens in the client into statistics events, mostly by opening a transaction,
 * filling its fields and letting the scope's end release the event. ClientSession decides whether
 * an event is sent or queued; BattleEventTransaction adds the battle's id on top. Between
 * BattleStarted and FinishedBattle the facade also gathers frame times and latencies, which are
 * reported as summaries. Screen openings and ratings are passed on to LocalStatistics as well,
 * whose count numbers the rating events.
 */
#include "telemetry/client/client_statistics_emitter_facade.h"

#include "config/app_settings/app_settings.h"
#include "config/game_config/game_config_provider.h"
#include "config/meta/league_config.h"
#include "core/basis/string_enum.h"
#include "core/logging/debug_logger.h"
#include "engine/base/numbers.h"
#include "engine/device/device.h"
#include "telemetry/client/battle_events.h"
#include "telemetry/client/device_info.h"
#include "telemetry/client/micro_league_state.h"

#include <fmt/format.h>

namespace App::Statistics::Client
{

using namespace Lib::Engine;
using namespace Events;
using namespace Mechanic::Battle::Impl::Shared::Configs;
using Action = Lib::Basis::DebugEvent::ActionType;
using Facade = ClientStatisticsEmitterFacade;
using Lib::Basis::ToValueString;
using Notifications::NotificationGroupEnum;

namespace
{

// Takes the part that events share, so that the authorization and debug events are filled alike.
// Free memory is read at the moment of the call.
void FillDevice(DeviceMembers& event)
{
    event.DeviceModel = DeviceInfo::DeviceModel();
    event.MemorySize = MemInfo::GetTotalMemory();
    event.AvailableMem = MemInfo::GetAvailMemory();
    event.ProcessorType = DeviceInfo::ProcessorType();
    event.GraphicDeviceName = DeviceInfo::GraphicDeviceName();
    event.GraphicMemSize = DeviceInfo::GraphicMemSize();
}

}

Facade::ClientStatisticsEmitterFacade(std::shared_ptr<IStatisticsEventEmitter> emitter, Guid installId, Guid sessionId,
                                      Ref<FrameStatsAccumulationBehaviour> frameStatAccumulator,
                                      ClientLocalStatistics localStatistics)
    : ClientSession(std::move(emitter), installId, sessionId),
      LocalStatistics(std::move(localStatistics)),
      _frameStatAccumulator(frameStatAccumulator)
{
    // The base constructor has already run AppOpened by now, so session handling can't rely on
    // LocalStatistics. Loading replaces the values that came in with the argument.
    LocalStatistics.Load();
}

// The scope is returned still open, so the caller can fill in the rest before the event leaves.
// Outside of a battle the event goes out all the same, with no id; the warning is for the editor
// and is left out for events that declare this usual. As a template defined here, it can be used
// in this source file only.
template <class TEvent>
EmitEventScope<TEvent> Facade::BattleEventTransaction()
{
    auto event = EventTransaction<TEvent>();
    event->BattleId = _battleId;
    if (!_battleId && !event->IgnoreNoBattleIdWarning() && Settings::AppSettings::IsInEngineEditor())
        Logging::DebugLogger::LogWarning("Statistics",
                                         Format("{0} is reported outside of a battle.", event->EventName()));
    return event;
}

// May run at a pause and again at the quit that follows: StoreSession adds to what is stored, and
// Save writes the current record again.
void Facade::AppClosed()
{
    StoreSession();
    LocalStatistics.Save();
}

void Facade::Installed()
{
    // The unnamed scope ends with this statement, so the event has reached the emitter before
    // Flush is called. Held in a named variable, it would still be open then.
    AnonymousEventTransaction<Flow::InstallEvent>();
    Emitter().Flush();
}

void Facade::RegistrationFinished() { EventTransaction<Flow::RegistrationEvent>(); }

// The temporary scope lives until the end of the whole statement, so FillDevice writes into the
// event before it is released.
void Facade::Authorized() { FillDevice(*EventTransaction<Flow::AuthorizationEvent>()); }

void Facade::StartClassSelected(std::string_view classId, bool changedName, std::string_view genderId)
{
    auto event = EventTransaction<Flow::StartClassSelectedEvent>();
    event->ClassId = classId;
    event->ChangedName = changedName;
    event->GenderId = genderId;
}

void Facade::StartedDownload(std::string_view content, std::int32_t size)
{
    auto event = EventTransaction<Flow::DownloadStartEvent>();
    event->Content = content;
    event->Size = size;
}

void Facade::FinishedDownload(std::string_view content, bool isSuccess)
{
    auto event = EventTransaction<Flow::DownloadFinishEvent>();
    event->Content = content;
    event->IsSuccess = isSuccess;
}

void Facade::SmallError(std::string_view error) { EventTransaction<Flow::SmallErrorEvent>()->Error = error; }

void Facade::SendDebugEvent(Action action, std::optional<std::string> message, bool flush)
{
    {
        // The inner block closes the scope and thereby emits the event; without it, the flush
        // below would come before the event had reached the emitter.
        auto event = AnonymousEventTransaction<Debug::DebugEvent>();
        event->Action = action;
        event->Message = std::move(message);
        FillDevice(*event);
        event->NetworkReachability = Device::InternetReachability;
        const auto storage = DeviceInfo::Storage();
        event->FreeDiskSpaceMb = storage.FreeMb;
        event->TotalDiskSpaceMb = storage.TotalMb;
    }
    if (flush)
        Emitter().Flush();
}

void Facade::ScreenOpen(std::string_view screenId, Reason reason)
{
    // Compares with the last reported screen alone: A, A, B, A gives three reports. Popups don't
    // touch this memory, so a screen reopened after a popup is still a repeat. The return also
    // keeps LocalStatistics from counting a repeated rating window twice.
    if (_lastOpenedScreenId == screenId)
        return;
    _lastOpenedScreenId = screenId;

    auto event = BattleEventTransaction<Meta::ScreenOpenEvent>();
    event->ScreenId = screenId;
    event->Reason = std::move(reason);
    LocalStatistics.SetOpenedScreen(screenId);
}

void Facade::PopupShow(std::string_view popupId, Reason reason)
{
    auto event = BattleEventTransaction<Meta::PopupShowEvent>();
    event->PopupId = popupId;
    event->Reason = std::move(reason);
}

void Facade::PopupHide(std::string_view popupId) { BattleEventTransaction<Meta::PopupHideEvent>()->PopupId = popupId; }

void Facade::PopupButtonClick(std::string_view buttonId, std::string_view buttonType)
{
    auto event = EventTransaction<Meta::PopupButtonClickEvent>();
    event->ButtonId = buttonId;
    event->ButtonType = buttonType;
}

// The type comes first here, while PopupButtonClick takes the id first. Both are string views, so
// swapped arguments would compile and be reported under each other's field.
void Facade::ButtonClick(std::string_view buttonType, std::string_view buttonId)
{
    auto event = EventTransaction<Meta::ButtonClick>();
    event->ButtonId = buttonId;
    event->ButtonType = buttonType;
}

void Facade::Focus(std::string_view contentId) { EventTransaction<Meta::FocusEvent>()->ContentId = contentId; }

void Facade::Scroll(float distance) { EventTransaction<Meta::ScrollEvent>()->Distance = distance; }

void Facade::PreviewShowed(std::string_view offerId, std::string_view offerType)
{
    auto event = EventTransaction<Meta::OfferPreviewShowed>();
    event->OfferId = offerId;
    event->OfferType = offerType;
}

void Facade::SceneLoadStart(std::string_view sceneName)
{
    BattleEventTransaction<Meta::SceneLoadStart>()->SceneId = sceneName;
}

void Facade::SceneLoadComplete(std::string_view sceneName)
{
    BattleEventTransaction<Meta::SceneLoadComplete>()->SceneId = sceneName;
}

void Facade::SceneActivated(std::string_view sceneName)
{
    BattleEventTransaction<Meta::SceneActivated>()->SceneId = sceneName;
}

void Facade::TutorialShow(std::string_view tutorialId)
{
    EventTransaction<Meta::TutorialShow>()->TutorialId = tutorialId;
}

// Skipped and completed tutorials share one finish event, and IsSkipped tells them apart.
void Facade::TutorialHide(std::string_view tutorialId, bool isSkipped)
{
    auto event = EventTransaction<Meta::TutorialFinish>();
    event->TutorialId = tutorialId;
    event->IsSkipped = isSkipped;
}

void Facade::MetaTutorialStep(std::string_view stepId, StepStatus status)
{
    auto event = EventTransaction<Meta::MetaTutorialStep>();
    event->Step = stepId;
    event->Status = status;
}

void Facade::BattleTutorialStep(std::string_view stepId, StepStatus status)
{
    auto event = EventTransaction<BattleTutorial::BattleTutorialStepEvent>();
    event->TutorialStep = stepId;
    event->Status = status;
}

void Facade::MetaTutorialInterrupt(std::string_view scriptId, Meta::MetaTutorialInterrupt::InterruptReason reason)
{
    auto event = QueuedEventTransaction<Meta::MetaTutorialInterrupt>();
    event->ScriptId = scriptId;
    event->Reason = reason;
}

void Facade::NameChanged(std::string_view newName) { EventTransaction<Meta::NameChangedEvent>()->NewName = newName; }

void Facade::FriendshipRequestedFromList(std::string_view receiverId, std::string_view requestId,
                                         Flow::FriendsRequestType requestType)
{
    auto event = EventTransaction<Flow::FriendRequestEvent>();
    event->ReceiverId = receiverId;
    event->RequestId = requestId;
    event->RequestType = requestType;
}

void Facade::FriendInvitedInSquad(std::string_view receiverId, std::string_view squadId,
                                  Flow::SquadInviteType inviteType)
{
    auto event = EventTransaction<Flow::SquadInviteEvent>();
    event->ReceiverId = receiverId;
    event->SquadId = squadId;
    event->InviteType = inviteType;
}

void Facade::ChatMessageSent() { EventTransaction<Meta::ChatMessageSent>(); }

void Facade::MicroLeagueEvent(Meta::MicroLeagueEvent::EventType type,
                              const App::Client::Meta::States::MicroLeagueState& state)
{
    std::vector<std::int32_t> points, pointsWon;
    // The sum begins with the player's own points, since Competitors holds the rivals alone. It is
    // a double, so the average below keeps its fraction.
    double sum = state.CurrentPoints;
    for (auto& rival : state.Competitors)
    {
        points.push_back(rival.Points);
        pointsWon.push_back(rival.PointsFromStartOfMicroLeague());
        sum += rival.Points;
    }

    auto event = EventTransaction<Meta::MicroLeagueEvent>();
    event->Type = type;
    event->LeaguePoints = state.CurrentPoints;
    event->OpponentsLeaguePoints = fmt::to_string(fmt::join(points, ","));
    // One is added for the player. With 100 points against rivals of 80 and 60, the sum is 240,
    // the size 3, the average 80 and the opponents' text "80,60". With no rivals the size is 1, so
    // the division can't meet a zero.
    event->Size = static_cast<std::int32_t>(state.Competitors.size()) + 1;
    event->AverageLeaguePoint = sum / event->Size;
    event->DurationDays = RoundTo<std::int32_t>((state.EndTimeUtc - state.StartTimeUtc).TotalDays());
    event->EndPlace = state.GetPlace();
    // Points gained since the start, not the total: from 70 to 100 gives 30. OpponentPoints holds
    // the same measure for the rivals, in the order of Competitors.
    event->Points = state.CurrentPoints - state.StartPoints;
    event->OpponentPoints = fmt::to_string(fmt::join(pointsWon, ","));

    const auto& leagues = GameConfigProvider::Instance().GetGameConfig().LeagueConfig;
    // Points that match no league give a null pointer, and the event then leaves with League as it
    // was created.
    if (auto* league = leagues->GetLeagueState(state.CurrentPoints, state.CurrentPoints).CurrentLeague)
        event->League = league->MetaUid;
}

void Facade::RateUsOpen(RateUsTriggerStates trigger)
{
    auto event = EventTransaction<Meta::ClientRateUsShowEvent>();
    event->Trigger = ToValueString(trigger);
    // The count rises when ScreenOpen reports the rating screen, not here. On a new device this is
    // therefore 1 if that call came first, and 0 if it comes later.
    event->SerNum = static_cast<float>(LocalStatistics.RateUsWindowShownCount());
}

void Facade::RateApp(std::int32_t rate)
{
    auto event = EventTransaction<Meta::ClientRateUsSendEvent>();
    // A rate of 5 is reported as RATED and 0 as CLOSED. Either one replaces the stored rating, so
    // closing the window after an earlier 5 leaves 0.
    event->Type = rate != 0 ? Meta::ClientRateUsSendEvent::RATED : Meta::ClientRateUsSendEvent::CLOSED;
    event->Rate = static_cast<float>(rate);
    event->SerNum = static_cast<float>(LocalStatistics.RateUsWindowShownCount());
    LocalStatistics.SetAppRating(rate);
}

void Facade::MobileNotificationCreated(NotificationGroupEnum group)
{
    EventTransaction<Meta::MobileNotificationCreateEvent>()->GroupId = ToValueString(group);
}

void Facade::MobileNotificationResponded(NotificationGroupEnum group)
{
    EventTransaction<Meta::MobileNotificationRespondEvent>()->GroupId = ToValueString(group);
}

void Facade::PushPermissionStatus(bool enabled)
{
    EventTransaction<Meta::PushPermissionEvent>()->Status = enabled ? "enabled" : "disabled";
}

// Latencies recorded before this moment are dropped, so the battle's first network report doesn't
// mix in older values. Frame measuring isn't begun here but by the deployment.
void Facade::BattleStarted(std::string battleId)
{
    _battleId = std::move(battleId);
    _pingStats.Reset();
    _commandLatencyStats.Reset();
}

void Facade::FinishedBattle()
{
    // or a battle that ends at once would have the menus' frames measured
    _fibers.StopFibers();

    // The report must come before the id is cleared below, or it would count as sent outside of a
    // battle. If measuring hasn't begun, as in a battle that ends within a second of the
    // deployment, there is nothing to send. Network statistics aren't sent here, so a caller that
    // wants them with this battle's id has to ask before this call.
    if (_frameStatAccumulator->IsAccumulating())
        SendFrameStats();
    _frameStatAccumulator->StopAccumulation();
    _battleId.reset();
}

void Facade::SpawnPointSelected(std::string_view pointId, Vector2 coords)
{
    auto event = BattleEventTransaction<Meta::SpawnPointSelectEvent>();
    event->PointId = pointId;
    event->PointX = coords.x;
    event->PointY = coords.y;
}

void Facade::DeployedToBattle(bool isManually)
{
    BattleEventTransaction<Meta::BattleDeployEvent>()->IsAuto = !isManually;
    // A second deployment in the same battle starts the waiting over. Without the stop, the
    // earlier fiber would go on and send its own early report too.
    _fibers.StopFibers();
    StartFiber(_fibers, ReportEarlyFrames());
}

// Measuring starts 1 second after the deployment and the early report follows at 11 seconds. It
// isn't stopped then, so the report at the battle's end covers the early frames as well. A battle
// that ends after 5 seconds stops this fiber, and FinishedBattle sends the one report.
Fiber Facade::ReportEarlyFrames()
{
    co_await RealSeconds(FRAME_STAT_EARLY_DELAY);
    _frameStatAccumulator->StartAccumulation();
    co_await RealSeconds(FRAME_STAT_EARLY_DURATION);
    // Measuring may have been stopped during the wait, so it is checked again before anything is
    // sent.
    if (_frameStatAccumulator->IsAccumulating())
        SendFrameStats();
}

// The battle's id travels as the message, because a debug event is anonymous and doesn't pass
// through BattleEventTransaction. It is flushed at once rather than left for later.
void Facade::StartedReconnecting() { SendDebugEvent(Action::Battle_Reconnect, _battleId, true); }

void Facade::SendFrameStats()
{
    const auto& frames = _frameStatAccumulator->FrameStats();
    // The statistics are taken over frame durations and turned into rates afterwards. Frames of
    // 10, 10 and 40 ms average 20 ms, which is 50 FPS, whereas averaging their rates would give
    // 75. High percentiles are the long frames, so Percentile99 is a low rate, not a high one.
    auto rateOf = [](float duration) { return FrameStatistics::FrameTime{duration}.FPS(); };

    auto event = BattleEventTransaction<Meta::FrameStatisticsEvent>();
    event->Time = frames.TotalTime();
    event->Average = rateOf(frames.GetAverage());
    event->Median = rateOf(frames.GetMedian());
    event->Percentile75 = rateOf(frames.GetPercentile(75));
    event->Percentile95 = rateOf(frames.GetPercentile(95));
    event->Percentile99 = rateOf(frames.GetPercentile(99));
}

void Facade::SendBattleNetworkingStats()
{
    // One filled series is enough for a report; the other then goes along with a count of 0, which
    // tells a reader that its remaining figures rest on no values.
    if (_pingStats.NumValues() == 0 && _commandLatencyStats.NumValues() == 0)
        return;

    auto event = BattleEventTransaction<Meta::BattleNetworkingStatisticsEvent>();
    event->PingNum = _pingStats.NumValues();
    event->PingAverage = _pingStats.GetAverage();
    event->PingMedian = _pingStats.GetMedian();
    event->Ping75Percentile = _pingStats.GetPercentile(75);
    event->Ping95Percentile = _pingStats.GetPercentile(95);
    event->Ping99Percentile = _pingStats.GetPercentile(99);
    // Cleared once its figures are copied, so the next report covers new values only. A second
    // call with nothing recorded in between ends at the check above.
    _pingStats.Reset();

    event->CommandLatencyNum = _commandLatencyStats.NumValues();
    event->CommandLatencyAverage = _commandLatencyStats.GetAverage();
    event->CommandLatencyMedian = _commandLatencyStats.GetMedian();
    event->CommandLatency75Percentile = _commandLatencyStats.GetPercentile(75);
    event->CommandLatency95Percentile = _commandLatencyStats.GetPercentile(95);
    event->CommandLatency99Percentile = _commandLatencyStats.GetPercentile(99);
    _commandLatencyStats.Reset();
}

}
