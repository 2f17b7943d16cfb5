#include "local_meta/routes/routes.h"

#include "local_meta/battles/fleet.h"
#include "net/meta/protocol/start_up_api.h"

namespace App::LocalMeta
{

using namespace Calls;

void AddFleetRoutes(Router& router, Fleet& fleet, Battles& battles)
{
    router.Add(ServersRequest(), [&](Call&, auto&) { return fleet.Regions(); });
    router.Add(ServerStartupRequest(), [&](Call&, auto& request) { return fleet.Announce(request); });
    router.Add(ServerPingRequest(), [&](Call&, auto& request) { return fleet.Ping(request); });
    router.Add(ServerPresenceRequest(), [&](Call&, auto& request) { return fleet.AskForBattle(request); });
    router.Add(ServerShutDownRequest(), [&](Call&, auto& request) { return fleet.ShutDown(request); });

    router.Add(BattleGetRequest(Router::Any), [&](Call& call, auto&) { return battles.Get(call.Parameter); });
    router.Add(BattleStartRequest(Router::Any, 0), [&](Call& call, auto&) { battles.Start(call.Parameter); });
    router.Add(BattleFinishRequest(Router::Any, {}), [&](Call& call, auto&) { battles.Finish(call.Parameter); });
    router.Add(BattlePlayerFinishRequest(Router::Any, "", 0, {}),
               [&](Call& call, auto& request) { return battles.FinishPlayer(call.Parameter, request); });
}

}
