#pragma once

#include "net/battle/transport/server_resource.h"
#include "server/managers/server_environment.h"
#include "tests/support/headless/canned_fleet.h"
#include "tests/support/headless/player.h"

namespace Headless
{

// A dedicated battle server on a simulated clock, with the canned fleet for its meta server. All is real but the two
// networks: calls and events are encoded and handed over, and every request is answered in the next tick.
class LocalServer final : private Lib::Net::IServerResource
{
public:
    using Guid = Lib::Engine::Guid;

    // Where the events of one player arrive. They wait until they are taken.
    struct Inbox final : Lib::Net::IConnectionWriter<Lib::Net::Payload>
    {
        void Send(const Lib::Net::Payload& event, Lib::Engine::DeliveryMethod) override { Events.push_back(event); }
        std::vector<Api::Protocol::Message::SharedEvent> Take();

        std::vector<Lib::Net::Payload> Events;
    };

    // The staging must outlive it.
    explicit LocalServer(const Mechanic::Battle::Impl::Server::BattleStaging* staging = nullptr);
    ~LocalServer() override;

    CannedFleet Fleet;
    // Meanwhile requests wait.
    bool IsMetaServerAway = false;
    // hears each request as it is answered
    std::function<void(const CannedFleet::Request& request)> OnMetaRequest;

    Mechanic::Battle::Impl::Server::BattleManager& Manager() { return _environment->GetBattleManager(); }

    void Call(const Guid& player, const Api::Protocol::Message::SharedCall& call);
    void CallWithBytes(const Guid& player, const Lib::Net::Payload& call);
    Inbox& InboxOf(const Guid& player) { return *_inboxes.At(player); }

    // He plays by himself, from now on.
    Player& Join(const Guid& player);
    void Leave(const Guid& player) { _players.Remove(player); }
    // as the transport does when he has been away for long
    void Forget(const Guid& player);

    // as a monster would; in a squad he is knocked down first
    void StrikeDown(const Guid& player);

    // A tick is these two. The frame is as long as a fixed step.
    void RunPlayers();
    void RunServer();
    void Tick();
    // An Error when that takes more than so many seconds of the game's time.
    void TickUntil(const std::function<bool()>& isReached, double seconds = 60);

private:
    explicit LocalServer(std::pair<std::shared_ptr<Api::IHttpClient>, QueuedRequests*> meta);

    std::uint32_t Port() const override { return 0; }
    void Dispose() override {}

    QueuedRequests& _requests;
    const std::unique_ptr<App::Server::ServerEnvironment> _environment;
    Lib::Engine::Delegate<void()> _unbind;
    Lib::Engine::Map<Guid, std::shared_ptr<Inbox>> _inboxes;
    Lib::Engine::Map<Guid, std::unique_ptr<Player>> _players;
    std::int64_t _joined = 0;
};

}
