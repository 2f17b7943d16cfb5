#include "server/presence/battle_presence.h"

#include "config/app_settings/app_settings.h"
#include "config/app_settings/build_tag.h"
#include "core/logging/debug_logger.h"
#include "engine/loop/application.h"
#include "engine/loop/clock.h"
#include "engine/scene/scenes.h"
#include "net/meta/protocol/fleet_api.h"
#include "server/presence/player_teams.h"

#include <algorithm>

namespace Mechanic::Presence::Impl::Client
{

using namespace Api::Protocol::Message::HttpCalls;
using namespace Api::Protocol::Message::HttpResponse;
using App::Settings::AppSettings;
using Lib::Engine::Clock;
using Lib::Engine::EngineLog;
using Lib::Engine::Format;
using Lib::Engine::Guid;
using Lib::Engine::Logging::DebugLogger;

static constexpr std::string_view Tag = "BattlePresence";

template <class T>
static const T* As(const auto& record)
{
    return dynamic_cast<const T*>(&record);
}

static void QuitWith(std::string_view error)
{
    DebugLogger::LogError(error);
    Lib::Engine::RequestQuit(1);
}

BattlePresence::BattlePresence(std::optional<std::string> serverRegion, std::string serverName,
                               std::shared_ptr<Api::IHttpClient> metaClient, IPlayerPresenceHandler& handler)
    : _metaClient(std::move(metaClient)),
      _handler(handler),
      _serverRegion(std::move(serverRegion)),
      _serverName(std::move(serverName)),
      _serverAddress(AppSettings::GetServerIp() + ":" + std::to_string(AppSettings::GetServerPort())),
      _shouldWaitForMetaScene(AppSettings::ShouldRunClient())
{
    _metaClient->AddListener(*this);
}

void BattlePresence::OnUpdate()
{
    if (!std::exchange(_pingRequestHasStarted, true))
    {
        Announce();
        PingAfter(PING_REQUEST_PERIOD);
    }
    ExpirePlayerFinishes();
}

void BattlePresence::Dispose()
{
    _isDisposed = true;
    _battleUuid.reset();
    _finishRequestSentTimeByPlayer.Clear();
    _nextAnnouncement.Cancel();
    _nextCheck.Cancel();
    _nextPing.Cancel();
    _nextStart.Cancel();
    _shutdown.Cancel();
    _repeats.StopFibers();
}

void BattlePresence::HandleServerEvent(const std::shared_ptr<const Response>& event)
{
    // without a request it is a refusal, of which Call has told
    if (!event->Request)
        return;
    std::erase(_unansweredReports, event->Request);
    if (_isDisposed)
        return;

    auto& request = *event->Request;
    TellRefusal(*event);

    if (As<ServerStartupRequest>(request))
        HandleAnnouncementAnswer(*event);
    else if (As<ServerPresenceRequest>(request))
        HandleCheckAnswer(*event);
    else if (As<ServerPingRequest>(request))
        HandlePingAnswer(*event);
    else if (auto* playerFinish = As<PlayerFinishRequest>(request))
        HandlePlayerFinishAnswer(*playerFinish, *event);
    else if (As<BattleStartFailedResponse>(*event) && event->Request == _battleStart)
        _nextStart.After(PLAYER_FINISH_REPEAT, {this, &BattlePresence::SendStart});
    else if (As<ServerShutDownResponse>(*event))
        Lib::Engine::RequestQuit();
}

void BattlePresence::TellRefusal(const Response& answer)
{
    auto& request = Lib::Engine::TypeOf(*answer.Request);
    const bool isNew = std::exchange(_lastStatuses[&request], answer.StatusCode) != answer.StatusCode;
    if (isNew && answer.StatusCode >= 400)
        DebugLogger::LogError(Tag, Format("The meta server refuses {0}: status {1} {2}", request.Name,
                                          answer.StatusCode, answer.ErrorMessage));
}

void BattlePresence::Announce()
{
    if (_shouldWaitForMetaScene && !Lib::Engine::IsSceneLoaded(AppSettings::SCENE_NAME_META))
        AnnounceAfter(CHECK_REQUEST_PERIOD);
    else if (!_metaClient->Call(std::make_shared<ServerStartupRequest>(_serverRegion, App::Settings::BuildTag::GetTag(),
                                                                       _serverName, _serverAddress)))
        AnnounceAfter(UnusableAnswerDelay);
}

void BattlePresence::HandleAnnouncementAnswer(const Response& answer)
{
    _startupNotified = As<ServerStartupResponse>(answer) != nullptr;
    if (_startupNotified)
    {
        EngineLog::Info("[{0}]: In the fleet as {1}, players are sent to {2}", Tag, _serverName, _serverAddress);
        CheckAfter(CHECK_REQUEST_PERIOD);
    }
    else
        AnnounceAfter(As<ServerStartupFailedResponse>(answer) ? CHECK_REQUEST_PERIOD : UnusableAnswerDelay);
}

void BattlePresence::Check()
{
    if (!_metaClient->Call(std::make_shared<ServerPresenceRequest>(_serverName, _serverAddress)))
        CheckAfter(UnusableAnswerDelay);
}

void BattlePresence::HandleCheckAnswer(const Response& answer)
{
    if (As<PresenceFailedResponse>(answer))
        return CheckAfter(CHECK_REQUEST_PERIOD);
    auto* presence = As<ServerPresenceResponse>(answer);
    if (!presence || !presence->Result)
        return CheckAfter(UnusableAnswerDelay);

    auto& [battle, server] = *presence->Result;
    CheckServerStatus(server);
    const bool isIdle = !battle || battle->Players.empty();
    // never online: it has been forgotten since its announcement, as after a cut of the line
    if (isIdle && server && !_wasOnline)
        return AnnounceAfter(CHECK_REQUEST_PERIOD);
    if (isIdle)
        return CheckAfter(CHECK_REQUEST_PERIOD);
    if (std::ranges::none_of(battle->Players, [](auto& player) { return PlayerIdOf(player).has_value(); }))
        return CheckAfter(UnusableAnswerDelay);
    TakeBattle(*battle);
}

void BattlePresence::TakeBattle(BattleData battle)
{
    if (_battleUuid)
        return;
    auto squadCapacity = PostProcessPlayerTeams(battle.Players);
    _battleUuid = battle.Uuid;

    // The battle's own id is in no line: it proves who is a player.
    std::string players;
    for (auto& player : battle.Players)
        players += " " + player.Uuid;
    EngineLog::Info("[{0}]: A battle begins for{1}", Tag, players);

    _handler.SetBattleMetaData(battle.Uuid, squadCapacity, battle.Players, battle.Scenario, battle.Flags);
    OnPlayersDataReceived.Raise();
}

void BattlePresence::Ping()
{
    if (!_metaClient->Call(std::make_shared<ServerPingRequest>(_serverName, _serverAddress)))
        PingAfter(PING_REQUEST_PERIOD);
}

void BattlePresence::HandlePingAnswer(const Response& answer)
{
    if (auto* ping = As<ServerPingResponse>(answer))
        CheckServerStatus(ping->Result);
    PingAfter(PING_REQUEST_PERIOD);
}

void BattlePresence::CheckServerStatus(const std::optional<ServerData>& server)
{
    if (!server)
        return;
    const bool isOnline = server->Status != ServerData::StatusType::Offline;
    _wasOnline |= isOnline;
    if (isOnline || !_wasOnline || _battleUuid || !_unansweredReports.empty())
        return;

    if (_isLeaving)
        Lib::Engine::RequestQuit();
    else
        QuitWith("Server went offline. Quitting violently!");
}

void BattlePresence::BattleStart(std::int32_t initialBotsAmount)
{
    if (!_battleUuid)
        return QuitWith("FATAL ERROR! Starting battle with null uuid. Restarting immediately");
    _battleStart = std::make_shared<BattleStartRequest>(*_battleUuid, initialBotsAmount);
    SendStart();
}

void BattlePresence::BattleFinish(bool startNew)
{
    using Reason = RequestBody::BattleFinishReason;

    _battleStart.reset();
    _nextStart.Cancel();
    if (auto battle = std::exchange(_battleUuid, std::nullopt))
    {
        const auto reason = startNew ? Reason::Normal : Reason::Shutdown;
        EngineLog::Info("[{0}]: The battle has ended: {1}", Tag, reason);
        Report(std::make_shared<BattleFinishRequest>(*battle, reason));
    }

    _isLeaving = !startNew;
    if (_isLeaving)
        _shutdown.After(ShutdownDelay, {this, &BattlePresence::Shutdown});
    else
        CheckAfter(CHECK_REQUEST_PERIOD);
}

void BattlePresence::Shutdown()
{
    _metaClient->Call(std::make_shared<ServerShutDownRequest>(_serverName, _serverAddress));
}

void BattlePresence::Report(Request report)
{
    if (_metaClient->Call(report))
        _unansweredReports.push_back(std::move(report));
}

void BattlePresence::PlayerFinish(const Guid& playerUuid, std::uint32_t place, BattlePassEvents battlePassEvents)
{
    EngineLog::Info("[{0}]: {1} has place {2}", Tag, playerUuid, place);
    _finishRequestSentTimeByPlayer.Set(playerUuid, Clock::UnscaledNow());
    Report(std::make_shared<PlayerFinishRequest>(_battleUuid.value_or(""), playerUuid.ToString(), place,
                                                 std::move(battlePassEvents)));
}

void BattlePresence::HandlePlayerFinishAnswer(const PlayerFinishRequest& request, const Response& answer)
{
    // otherwise he has had his empty reward
    auto player = Guid::Parse(request.PlayerUuid);
    if (!_finishRequestSentTimeByPlayer.Contains(player))
        return;

    if (As<BattlePlayerFinishFailedResponse>(answer))
    {
        _unansweredReports.push_back(answer.Request);
        StartFiber(_repeats, RepeatLater(answer.Request));
    }

    auto* granted = As<BattlePlayerFinishResponse>(answer);
    if (!granted || !granted->Result)
        return;
    _finishRequestSentTimeByPlayer.Remove(player);
    auto& reward = *granted->Result;
    _handler.SetPlayerReward(player, reward.LootPoints, reward.BonusLootPoints, reward.LeaguePoints);
}

Lib::Engine::Fiber BattlePresence::RepeatLater(Request report)
{
    co_await Lib::Engine::Seconds(PLAYER_FINISH_REPEAT);
    _metaClient->Call(std::move(report));
}

void BattlePresence::ExpirePlayerFinishes()
{
    std::vector<Guid> expired;
    for (auto& [player, sentAt] : _finishRequestSentTimeByPlayer)
        if (Clock::UnscaledNow() - sentAt > PLAYER_FINISH_TIMEOUT)
            expired.push_back(player);

    for (auto& player : expired)
    {
        _finishRequestSentTimeByPlayer.Remove(player);
        _handler.SetPlayerReward(player, 0, 0, 0);
    }
}

}
