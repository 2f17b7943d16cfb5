#pragma once

#include "meta/a_meta_service.h"
#include "meta/matching/server_pinger.h"

namespace Mechanic::Matching::Impl::Client
{

// The pings that a squad queues with, measured anew after every login.
class AvailableServersProvider final : public Meta::AMetaService
{
public:
    // of the regions that answered; none before the first measurement
    Lib::Basis::ReactiveProperty<std::shared_ptr<const RegionPings>> ServerPingResults;

    explicit AvailableServersProvider(Meta::Requests& requests);

    // Has them measured, unless a login has done so.
    void Init();
    void Dispose() override;

private:
    void OnResponse(const Meta::Response& response) override;
    void OnConnectionUpdate() override { RequestServers(); }

    void RequestServers();
    void HandlePingCompleted(const RegionPings& pings);

    ServerPinger _serverPinger;
    bool _initialized = false;
};

}
