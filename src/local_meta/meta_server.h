#pragma once

#include "engine/base/receiver.h"
#include "engine/loop/delayed_call.h"
#include "local_meta/battles/fleet.h"
#include "local_meta/routes/router.h"
#include "local_meta/social/lobby.h"

namespace App::LocalMeta
{

// Stands in for the meta server. It needs the game's configs and its own types, and serves in the loop's posted work.
// What keeps it from starting is an Error with one clear line.
class MetaServer final : public Lib::Engine::Receiver
{
public:
    explicit MetaServer(const Options& options);

    std::uint16_t Port() const { return _web.Port(); }
    std::int64_t Commits() const { return _services.Database.Commits(); }

    // Runs frames: one at once for each request, and without any a few a second.
    static void RunUntil(const std::function<bool()>& isOver);

private:
    void AddFixture(const std::filesystem::path& file);
    void Serve(Lib::Engine::WebExchange exchange);
    void LookAfterTimeOuts();

    // first, so that a port in use leaves the database alone
    Lib::Engine::WebServer _web;
    Services _services;
    Queue _queue{_services.Options};
    Battles _battles{_services, _queue};
    Fleet _fleet{_services, _queue, _battles};
    Sockets _sockets{_services};
    Presence _presence{_services, _sockets, _queue, _battles};
    Friends _friends{_services, _sockets, _presence};
    Squads _squads{_services, _sockets, _presence, _queue, _battles};
    Lobby _lobby{_services, _sockets, _presence, _friends, _squads};
    Router _router{_services};
    Lib::Engine::DelayedCall _nextLook;
};

}
