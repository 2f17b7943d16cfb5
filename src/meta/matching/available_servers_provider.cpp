#include "meta/matching/available_servers_provider.h"

#include "net/meta/protocol/start_up_api.h"

namespace Mechanic::Matching::Impl::Client
{

using namespace Meta;

AvailableServersProvider::AvailableServersProvider(Meta::Requests& requests) : AMetaService(requests)
{
    _serverPinger.PingCompleted.Add(
        [this](auto& pings) { ServerPingResults.SetValue(std::make_shared<RegionPings>(pings)); });
}

void AvailableServersProvider::Dispose()
{
    AMetaService::Dispose();
    _serverPinger.Dispose();
}

void AvailableServersProvider::Invalidate() { Ask<Calls::ServersRequest>(); }

void AvailableServersProvider::OnResponse(const Response& response)
{
    if (auto* servers = ResultOf<Responses::ServersResponse>(response))
        _serverPinger.StartPing(*servers);
}

}
