#pragma once

#include "local_meta/battles/battles.h"
#include "net/meta/protocol/fleet_api.h"

#include <map>

namespace App::LocalMeta
{

// The battle servers, by name. A battle is formed only in answer to an idle one's question, so a dead one gets none.
class Fleet
{
public:
    static constexpr double SilentSeconds = 30;
    static constexpr double StartSeconds = 60;

    Fleet(Services& services, Queue& queue, Battles& battles) : _services(services), _queue(queue), _battles(battles) {}

    // One that isn't known, or no longer, is told that it is offline.
    Models::ServerData Announce(const Calls::ServerStartupRequest& request);
    Models::ServerData Ping(const Calls::ServerRequestBase& request);
    Models::ServerPresenceResult AskForBattle(const Calls::ServerRequestBase& request);
    Models::ServerData ShutDown(const Calls::ServerRequestBase& request);

    // the address to ping in each
    Lib::Engine::Map<std::string, std::string> Regions();

    // Makes the battles of those void that are silent, or don't start them.
    void DropLate();

private:
    // not stored: after this server's own start all begin afresh
    struct Times
    {
        double Heard = Uptime();
        double Assigned = Uptime();
    };

    void Forget(const std::string& name);

    Services& _services;
    Queue& _queue;
    Battles& _battles;
    std::map<std::string, Times> _times;
};

}
