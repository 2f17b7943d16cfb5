#pragma once

#include "engine/net/web_server.h"
#include "tests/support/headless/canned_fleet.h"

#include <map>

namespace Headless
{

// The canned fleet on a port of this machine. It keeps the places that are reported.
class WebFleet final : public Lib::Engine::Receiver
{
public:
    // It is closed at first. For 0 it takes a free port, and keeps that.
    explicit WebFleet(std::uint16_t port) : _port(port) {}

    CannedFleet Fleet;
    bool PrintsReports = true;

    // as reported, by the player's id
    std::map<std::string, std::vector<std::uint32_t>> Places;
    int FinishedBattles = 0;
    bool HasServer = false;

    void SetOpen(bool isOpen);
    std::uint16_t Port() const { return _port; }

private:
    void Serve(Lib::Engine::WebExchange exchange);
    CannedFleet::Answer AnswerTo(const Lib::Engine::WebRequest& request);

    std::uint16_t _port;
    std::optional<Lib::Engine::WebServer> _server;
};

}
