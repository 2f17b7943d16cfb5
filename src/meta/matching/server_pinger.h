#pragma once

#include "engine/base/disposable.h"
#include "engine/base/ordered_map.h"
#include "engine/loop/own_fibers.h"

#include <string>

namespace Mechanic::Matching::Impl::Client
{

// milliseconds by region, in the order of the server list
using RegionPings = Lib::Engine::Map<std::string, float>;

// Measures all regions side by side. A region's result is the median of its pings, which follow one another. One that
// can't be reached, or takes too long for all of them, has none.
class ServerPinger final : public Lib::Engine::Disposable
{
public:
    static constexpr std::size_t NUM_SERVER_PINGS = 10;
    static constexpr float MAX_SERVER_PING_TIME_MS = 20000;

    // Inside StartPing when no region needs a wait. Never for a cancelled run.
    Lib::Engine::EventList<const RegionPings&> PingCompleted;

    // cancels the run before
    void StartPing(const Lib::Engine::Map<std::string, std::string>& addresses);
    void CancelPing() { _run.StopFibers(); }
    void Dispose() override { CancelPing(); }

private:
    Lib::Engine::Fiber Measure(Lib::Engine::Map<std::string, std::string> addresses);

    Lib::Engine::OwnFibers _run;
};

}
