#include "tests/support/headless/web_fleet.h"

#include "net/meta/protocol/fleet_api.h"
#include "net/meta/protocol/record_json.h"

#include <cstdio>

namespace Headless
{

using namespace Api::Protocol::Message::HttpCalls;
using namespace Api::Protocol::Message::JsonSerializers;
using namespace Lib::Engine;

void WebFleet::SetOpen(bool isOpen)
{
    if (isOpen == _server.has_value())
        return;
    if (isOpen)
        _port = _server.emplace(WebServerSettings{.Port = _port}, Delegate<void(WebExchange)>(this, &WebFleet::Serve))
                    .Port();
    else
        _server.reset();
    if (PrintsReports)
        std::printf("fleet: port %d is %s\n", _port, isOpen ? "open" : "closed");
}

void WebFleet::Serve(WebExchange exchange)
{
    auto [status, body] = AnswerTo(exchange.Request);
    exchange.Answer({status, {{"Content-Type", "application/json; charset=utf-8"}}, std::move(body)});
}

Headless::CannedFleet::Answer WebFleet::AnswerTo(const WebRequest& request)
{
    auto& path = request.Target;
    if (path.ends_with("/presence/"))
        return Fleet.AnswerTo(ServerPresenceRequest());
    if (path.ends_with("/ping/"))
        return Fleet.AnswerTo(ServerPingRequest());

    if (PrintsReports)
        std::printf("fleet: %s %s\n", path.c_str(), request.Body.c_str());
    if (path.ends_with("/startup/"))
    {
        HasServer = true;
        return Fleet.AnswerTo(ServerStartupRequest());
    }
    if (path.ends_with("/shutdown/"))
        return Fleet.AnswerTo(ServerShutDownRequest());
    if (path.ends_with("/start/"))
        return Fleet.AnswerTo(BattleStartRequest());
    if (path.ends_with("/player_finish/"))
    {
        auto report = ReadRecord<BattlePlayerFinishRequest>(ParseMessage(request.Body));
        Places[report.PlayerUuid].push_back(report.Place);
        return Fleet.AnswerTo(report);
    }
    if (path.ends_with("/finish/"))
    {
        ++FinishedBattles;
        return Fleet.AnswerTo(BattleFinishRequest());
    }
    return {404, "{}"};
}

}
