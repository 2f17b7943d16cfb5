#pragma once

#include "server/managers/server_environment.h"
#include "tests/support/headless/canned_fleet.h"
#include "tests/support/headless/local_line.h"
#include "tests/support/headless/player.h"

namespace Headless
{

// A dedicated battle server on a simulated clock, with the canned fleet for its meta server. All is real but the two
// networks: calls and events are encoded and handed over, and every request is answered in the next tick.
class LocalServer final : public LocalLine
{
public:
    // The staging must outlive it.
    explicit LocalServer(const Mechanic::Battle::Impl::Server::BattleStaging* staging = nullptr);
    ~LocalServer() override;

    CannedFleet Fleet;
    // Meanwhile requests wait.
    bool IsMetaServerAway = false;
    // hears each request as it is answered
    std::function<void(const CannedFleet::Request& request)> OnMetaRequest;

    Mechanic::Battle::Impl::Server::BattleManager& Manager() { return _environment->GetBattleManager(); }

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

    QueuedRequests& _requests;
    const std::unique_ptr<App::Server::ServerEnvironment> _environment;
    Lib::Engine::Map<Guid, std::unique_ptr<Player>> _players;
    std::int64_t _joined = 0;
};

}
