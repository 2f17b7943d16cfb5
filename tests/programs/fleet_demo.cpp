// What a battle server needs of the outside, with no module below telemetry linked: it announces itself to a meta
// server and reports a battle. Both are played here, and what arrives is printed.

#include "net/meta/login/static_token_provider.h"
#include "net/meta/offline/meta_client_factory.h"
#include "net/meta/protocol/fleet_api.h"
#include "telemetry/register_types.h"
#include "telemetry/server/battle_statistics_emitter_facade.h"
#include "telemetry/upload/statistics_dispatcher.h"
#include "tests/support/meta_setting.h"
#include "tests/support/scripted_peer.h"

#include <cstdio>

using namespace Lib::Engine;

static bool Arrives(ScriptedPeer& peer, std::string_view text)
{
    auto exchange = peer.Next();
    exchange.Answer(JsonAnswer("{}"));
    const auto& request = exchange.Request;
    std::printf("%s %s %s\n", request.Method.c_str(), request.Target.c_str(), request.Body.c_str());
    return request.Body.contains(text);
}

int main()
{
    MetaSetting setting;
    App::Statistics::RegisterTelemetryTypes(Types());
    Types().Seal();
    ScriptedPeer peer;

    const auto meta = Api::Protocol::Http::MetaClientFactory().CreateMetaClient(
        "127.0.0.1", peer.Port(), std::make_shared<Lib::Net::Http::StaticTokenProvider>("fleet"));
    meta->Call(std::make_shared<Api::Protocol::Message::HttpCalls::ServerStartupRequest>("west", "v1", "demo",
                                                                                         "127.0.0.1:5555"));
    const bool isAnnounced = Arrives(peer, R"("name":"demo")");

    const auto uploader = std::make_shared<Lib::Net::Statistics::StatisticsDispatcher>(peer.Url("/events"), 100);
    App::Statistics::Server::BattleStatisticsEmitterFacade(uploader, "battle_1").BattleStarted(29, 1, 160, {});
    uploader->Flush();
    return Arrives(peer, "server__battle_start") && isAnnounced ? 0 : 1;
}
