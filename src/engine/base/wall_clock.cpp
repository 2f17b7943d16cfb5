#include "engine/base/wall_clock.h"

#include <atomic>
#include <chrono>

namespace Lib::Engine
{

static std::atomic<WallClock::Source> currentSource = nullptr;

WallClock::Source WallClock::SetSource(Source source) { return currentSource.exchange(source); }

DateTime WallClock::Read()
{
    if (auto source = currentSource.load())
        return source();

    using Ticks = std::chrono::duration<int64_t, std::ratio<1, TimeSpan::TicksPerSecond>>;
    auto sinceEpoch = std::chrono::duration_cast<Ticks>(std::chrono::system_clock::now().time_since_epoch());
    return DateTime::FromUnixSeconds(0) + TimeSpan(sinceEpoch.count());
}

}
