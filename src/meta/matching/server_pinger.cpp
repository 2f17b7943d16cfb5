#include "meta/matching/server_pinger.h"

#include "core/basis/sequences.h"
#include "engine/loop/clock.h"
#include "engine/net/ping.h"

#include <cmath>
#include <limits>

namespace Mechanic::Matching::Impl::Client
{

using namespace Lib::Engine;

namespace
{

// Whoever needs longer for each can't have them all in time. So the ping got lost, and is sent again.
constexpr double PatienceSeconds = ServerPinger::MAX_SERVER_PING_TIME_MS / 1000 / ServerPinger::NUM_SERVER_PINGS;

struct Measurement
{
    std::string Region;
    std::string Address;
    std::vector<float> Samples{};
    std::unique_ptr<Ping> Running{};
    double Sent = 0;
    std::optional<float> Result{};

    // as far as it gets without waiting
    void Advance(bool isTimeUp)
    {
        while (!Result)
        {
            if (!Running)
            {
                Running = Ping::Start(Address);
                Sent = Clock::UnscaledNow();
            }

            const auto state = Running->Poll();
            if (isTimeUp || state == Ping::State::Unreachable)
                Result = std::numeric_limits<float>::infinity();
            else if (state == Ping::State::Answered)
                Samples.push_back(static_cast<float>(Running->Milliseconds()));
            else if (Clock::UnscaledNow() - Sent < PatienceSeconds)
                return;

            Running = nullptr;
            if (Samples.size() == ServerPinger::NUM_SERVER_PINGS)
                Result = Lib::Basis::MedianWithLerp(Samples);
        }
    }
};

}

void ServerPinger::StartPing(const Map<std::string, std::string>& addresses)
{
    CancelPing();
    StartFiber(_run, Measure(addresses));
}

Fiber ServerPinger::Measure(Map<std::string, std::string> addresses)
{
    std::vector<Measurement> measurements;
    for (auto& [region, address] : addresses)
        measurements.push_back({region, address});

    const double start = Clock::UnscaledNow();
    co_await Until([&] {
        const bool isTimeUp = (Clock::UnscaledNow() - start) * 1000 > MAX_SERVER_PING_TIME_MS;
        for (auto& measurement : measurements)
            measurement.Advance(isTimeUp);
        return std::ranges::all_of(measurements, [](auto& measurement) { return measurement.Result.has_value(); });
    });

    RegionPings results;
    for (auto& measurement : measurements)
        if (std::isfinite(*measurement.Result))
            results.Add(measurement.Region, *measurement.Result);
    PingCompleted.Raise(results);
}

}
