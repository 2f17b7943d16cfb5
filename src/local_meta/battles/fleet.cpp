#include "local_meta/battles/fleet.h"

#include "engine/base/engine_log.h"
#include "local_meta/refusal.h"
#include "local_meta/rules/accounts.h"

namespace App::LocalMeta
{

using Models::BattleStatus;
using Models::ServerData;
using enum ServerData::StatusType;

ServerData Fleet::Announce(const Calls::ServerStartupRequest& request)
{
    if (request.Name.empty() || !request.Address.contains(':'))
        throw Refusal("A server needs a name and an address with its port.");

    Forget(request.Name);
    const auto region = request.Region.value_or("");
    _services.Database.Run(
        "INSERT INTO servers VALUES (?, ?, ?, ?)",
        {request.Name, request.Address, region.empty() ? std::string(DefaultRegion) : region, request.Version});
    _services.AfterCommit(
        [address = request.Address] { Lib::Engine::EngineLog::Info("A battle server is announced at {0}", address); });
    return Ping(request);
}

ServerData Fleet::Ping(const Calls::ServerRequestBase& request)
{
    if (!_services.Database.First("SELECT 1 FROM servers WHERE name = ?", {request.Name}))
        return {request.Name, request.Address, Offline};
    _times[request.Name].Heard = Uptime();
    return {request.Name, request.Address, Online};
}

Models::ServerPresenceResult Fleet::AskForBattle(const Calls::ServerRequestBase& request)
{
    Models::ServerPresenceResult result{{}, Ping(request)};
    const auto server = _services.Database.First("SELECT address, build FROM servers WHERE name = ?", {request.Name});
    if (!server)
        return result;

    if (auto battle = _battles.FindUnfinishedOf(request.Name))
    {
        // the answer with it may have been lost
        if (battle->Status == BattleStatus::Created)
            result.Battle = std::move(battle);
    }
    else if (const auto match = _queue.TakeMatch(server->Text(1)); !match.empty())
    {
        result.Battle = _battles.Form(request.Name, server->Text(0), match);
        _times[request.Name].Assigned = Uptime();
    }
    return result;
}

ServerData Fleet::ShutDown(const Calls::ServerRequestBase& request)
{
    Forget(request.Name);
    return {request.Name, request.Address, Offline};
}

void Fleet::Forget(const std::string& name)
{
    if (auto battle = _battles.FindUnfinishedOf(name))
        _battles.Finish(battle->Uuid);
    _services.Database.Run("DELETE FROM servers WHERE name = ?", {name});
    _times.erase(name);
}

Lib::Engine::Map<std::string, std::string> Fleet::Regions()
{
    Lib::Engine::Map<std::string, std::string> regions;
    for (auto& server : _services.Database.Run("SELECT region, address FROM servers ORDER BY region, name"))
        regions.Set(server.Text(0), server.Text(1).substr(0, server.Text(1).rfind(':')));
    if (regions.IsEmpty())
        regions.Add(std::string(DefaultRegion), "127.0.0.1");
    return regions;
}

void Fleet::DropLate()
{
    for (auto& server :
         _services.Database.Run("SELECT name, id FROM servers LEFT JOIN battles ON server = name AND status = ?",
                                {std::to_underlying(BattleStatus::Created)}))
    {
        const auto times = _times[server.Text(0)];
        if (Uptime() - times.Heard >= SilentSeconds)
            Forget(server.Text(0));
        else if (auto& unstarted = server.Text(1); !unstarted.empty() && Uptime() - times.Assigned >= StartSeconds)
            _battles.Finish(unstarted);
    }
}

}
