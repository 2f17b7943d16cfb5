#include "meta/matching/available_servers_provider.h"

#include "net/meta/protocol/start_up_api.h"

namespace Mechanic::Matching::Impl::Client
{

using namespace Meta;

AvailableServersProvider::AvailableServersProvider(Meta::Requests& requests) : AMetaService(requests)
{
    _serverPinger.PingCompleted.Add({this, &AvailableServersProvider::HandlePingCompleted});
}

void AvailableServersProvider::Init()
{
    if (!_initialized)
        RequestServers();
}

void AvailableServersProvider::Dispose()
{
    AMetaService::Dispose();
    _serverPinger.Dispose();
}

void AvailableServersProvider::RequestServers()
{
    _initialized = true;
    Ask<Calls::ServersRequest>();
}

void AvailableServersProvider::OnResponse(const Response& response)
{
    if (auto* servers = ResultOf<Responses::ServersResponse>(response))
        _serverPinger.StartPing(*servers);
}

void AvailableServersProvider::HandlePingCompleted(const RegionPings& pings)
{
    ServerPingResults.SetValue(std::make_shared<RegionPings>(pings));
}

}
