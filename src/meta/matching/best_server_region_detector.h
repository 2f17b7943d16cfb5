#pragma once

#include "engine/loop/delayed_call.h"
#include "engine/loop/streams/subject.h"
#include "engine_support/scene/engine_singleton.h"
#include "meta/a_meta_service.h"
#include "meta/matching/server_pinger.h"
#include "net/meta/http/i_http_request_dispatcher.h"

namespace Mechanic::Matching::Impl::Client
{

// Finds the nearest region, once in a process and before any login.
class BestServerRegionDetector final : public Lib::Engine::Disposable, public Lib::Engine::Receiver
{
public:
    static constexpr double REPEAT_SECONDS = 2;

    // Made at the first use, for the meta server of the settings. It ends when the program quits.
    static BestServerRegionDetector& Instance();
    // The next use makes a new one.
    static void Reset();
    // The same unless the list of regions is there: whoever tries again doesn't wait for a request that hangs.
    static void ResetUnlessMeasuring();

    explicit BestServerRegionDetector(std::unique_ptr<Lib::Net::Http::IHttpRequestDispatcher> dispatcher);

    // Subscribing to either starts the measurement; who comes after it gets its result at once.
    Lib::Engine::Stream<RegionPings> PingResults();
    // The first of the fastest; none when no region answered.
    Lib::Engine::Stream<std::optional<std::string>> BestRegion();

    // only the first call counts; the list of regions is asked for until it comes
    void PingServers();
    // they are on their way, or measured
    bool HasRegions() const { return _hasRegions; }
    void Dispose() override;

private:
    void RequestServers();
    void HandleResponse(const std::shared_ptr<const Lib::Net::Http::HttpRequestBase>&,
                        const std::shared_ptr<const Meta::Response>& response);
    void HandlePingCompleted(const RegionPings& pings) { _pingResults.Push(pings); }

    const std::unique_ptr<Lib::Net::Http::IHttpRequestDispatcher> _dispatcher;
    const Lib::Engine::ReplaySubject<RegionPings> _pingResults{1};
    ServerPinger _serverPinger;
    Lib::Engine::DelayedCall _repeat;
    bool _requested = false;
    bool _hasRegions = false;
};

// Lets a client measure while it still loads.
class BestServerRegionDetectorStart final : public Lib::Engine::EngineSingleton<BestServerRegionDetectorStart>
{
public:
    static void Describe(Lib::Engine::TypeBuilder<BestServerRegionDetectorStart>& type);

private:
    void OnStarted() override;
};

}
