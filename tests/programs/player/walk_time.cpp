#include "tests/programs/player/walk_time.h"

#include "engine/base/wall_clock.h"
#include "engine/device/graphics_mode.h"
#include "engine/loop/application.h"
#include "engine/loop/frame_clock.h"
#include "engine/loop/real_time.h"

#include <atomic>
#include <thread>

namespace Walks
{

using namespace Lib::Engine;

namespace
{

constexpr std::chrono::nanoseconds frameTime(16'666'667);

// In a window as fast as the game wants to be.
std::chrono::nanoseconds RealFrameTime()
{
    const bool isInWindow = CurrentGraphicsMode() == GraphicsMode::Window && TargetFrameRate() > 0;
    return isInWindow ? std::chrono::nanoseconds(std::chrono::seconds(1)) / TargetFrameRate() : frameTime;
}
constexpr int nanosecondsPerTick = 100;

// read by all threads
std::atomic<std::int64_t> countedNanoseconds = 0;
std::atomic<std::int64_t> shiftSeconds = 0;

DateTime Shifted(DateTime start, std::int64_t nanoseconds)
{
    return start + TimeSpan(nanoseconds / nanosecondsPerTick + shiftSeconds * TimeSpan::TicksPerSecond);
}

DateTime RealCalendar()
{
    const std::chrono::nanoseconds sinceEpoch = std::chrono::system_clock::now().time_since_epoch();
    return Shifted(DateTime::FromUnixSeconds(0), sinceEpoch.count());
}

DateTime CountedCalendar() { return Shifted(DateTime(2026, 6, 1, 12, 0, 0, TimeKind::Utc), countedNanoseconds); }

}

WalkTime::WalkTime(bool isReal) : _isReal(isReal)
{
    WallClock::SetSource(isReal ? RealCalendar : CountedCalendar);
    if (!isReal)
        SetRealTimeSource([] { return countedNanoseconds.load(); });
}

double WalkTime::Now() const { return ToSeconds(RealNanoseconds()); }

double WalkTime::AwaitFrame()
{
    if (_isReal)
    {
        _nextFrame = std::max(_nextFrame + RealFrameTime(), std::chrono::steady_clock::now());
        std::this_thread::sleep_until(_nextFrame);
    }
    else
        countedNanoseconds += frameTime.count();
    return ToSeconds(RealNanoseconds() - CurrentFrameClock().PassedNow());
}

void WalkTime::SetCalendarShift(std::int64_t seconds) { shiftSeconds = seconds; }

}
