#pragma once

#include "engine/base/ordered_map.h"
#include "engine/loop/delayed_call.h"
#include "engine/loop/own_fibers.h"
#include "net/meta/http/i_http_client.h"
#include "server/presence/i_battle_presence.h"

#include <map>
#include <optional>

namespace Api::Protocol::Message::HttpResponse::Models
{
struct BattleData;
struct ServerData;
}

namespace Api::Protocol::Message::HttpCalls
{
struct BattlePlayerFinishRequest;
}

namespace Mechanic::Presence::Impl::Client
{

// Announces the server, then asks for a match until it gets one, reports it, and asks for the next. Pings go on beside.
//
// - The client repeats what fails on the way and raises every answer. So announcement, check and ping each follow only
//   the answer to the one before, and nothing piles up while the meta server is away.
// - When the meta server says that the server has gone offline, the process ends with code 1. A running match is played
//   to its end and reported before: a short cut of the line to the meta server would otherwise end those of the whole
//   fleet.
class BattlePresence final : public IBattlePresence, public Api::IResponseListener
{
public:
    // seconds
    static constexpr double CHECK_REQUEST_PERIOD = 3;
    static constexpr double PING_REQUEST_PERIOD = 10;
    static constexpr double PLAYER_FINISH_TIMEOUT = 5;
    static constexpr double PLAYER_FINISH_REPEAT = 1; // and of a refused start
    static constexpr double ShutdownDelay = 15;
    static constexpr double UnusableAnswerDelay = 10;

    // The handler must outlive it. Nothing is sent before the first update.
    BattlePresence(std::optional<std::string> serverRegion, std::string serverName,
                   std::shared_ptr<Api::IHttpClient> metaClient, IPlayerPresenceHandler& handler);

    void OnUpdate() override;
    void Shutdown() override;
    void BattleStart(std::int32_t initialBotsAmount) override;
    void BattleFinish(bool startNew) override;
    void PlayerFinish(const Lib::Engine::Guid& playerUuid, std::uint32_t place,
                      BattlePassEvents battlePassEvents) override;

    bool IsWaitingForPlayerToFinish() const override { return !_finishRequestSentTimeByPlayer.IsEmpty(); }
    bool IsServerStartupNotified() const override { return _startupNotified; }

    void Dispose() override;
    std::size_t UnansweredReports() const override { return _unansweredReports.size(); }

    void HandleServerEvent(const std::shared_ptr<const Lib::Net::Http::ServerResponseBase>& event) override;
    void HandleConnectionUpdate() override {}

private:
    using Request = std::shared_ptr<const Lib::Net::Http::HttpRequestBase>;
    using Response = Lib::Net::Http::ServerResponseBase;
    using BattleData = Api::Protocol::Message::HttpResponse::Models::BattleData;
    using ServerData = Api::Protocol::Message::HttpResponse::Models::ServerData;
    using PlayerFinishRequest = Api::Protocol::Message::HttpCalls::BattlePlayerFinishRequest;

    // once, however often it asks again
    void TellRefusal(const Response& answer);

    void AnnounceAfter(double seconds) { _nextAnnouncement.After(seconds, {this, &BattlePresence::Announce}); }
    void Announce();
    void HandleAnnouncementAnswer(const Response& answer);

    void CheckAfter(double seconds) { _nextCheck.After(seconds, {this, &BattlePresence::Check}); }
    void Check();
    void HandleCheckAnswer(const Response& answer);
    void TakeBattle(BattleData battle);

    void PingAfter(double seconds) { _nextPing.After(seconds, {this, &BattlePresence::Ping}); }
    void Ping();
    void HandlePingAnswer(const Response& answer);
    void CheckServerStatus(const std::optional<ServerData>& server);

    void SendStart() { _metaClient->Call(_battleStart); }
    void Report(Request report);
    void HandlePlayerFinishAnswer(const PlayerFinishRequest& request, const Response& answer);
    Lib::Engine::Fiber RepeatLater(Request report);
    void ExpirePlayerFinishes();

    const std::shared_ptr<Api::IHttpClient> _metaClient;
    IPlayerPresenceHandler& _handler;
    const std::optional<std::string> _serverRegion;
    const std::string _serverName;
    const std::string _serverAddress;
    const bool _shouldWaitForMetaScene;

    bool _startupNotified = false;
    bool _pingRequestHasStarted = false;
    bool _wasOnline = false; // once
    bool _isLeaving = false;
    bool _isDisposed = false;

    std::map<const Lib::Engine::ClassInfo*, std::int32_t> _lastStatuses; // by the requests' types

    // none without a battle
    std::optional<std::string> _battleUuid;
    Request _battleStart;
    Lib::Engine::Map<Lib::Engine::Guid, double> _finishRequestSentTimeByPlayer;
    std::vector<Request> _unansweredReports;

    Lib::Engine::DelayedCall _nextAnnouncement;
    Lib::Engine::DelayedCall _nextCheck;
    Lib::Engine::DelayedCall _nextPing;
    Lib::Engine::DelayedCall _nextStart;
    Lib::Engine::DelayedCall _shutdown;
    Lib::Engine::OwnFibers _repeats;
};

// What a presence link needs to know before it has a handler.
struct PresenceMechanic
{
    std::shared_ptr<Api::IHttpClient> MetaClient;
    std::optional<std::string> ServerRegion;
    std::string ServerName;

    std::unique_ptr<IBattlePresence> GetPlayerEntrypoint(IPlayerPresenceHandler& handler) const
    {
        return std::make_unique<BattlePresence>(ServerRegion, ServerName, MetaClient, handler);
    }
};

}
