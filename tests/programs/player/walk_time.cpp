/*
 * Provides the clocks of the process and paces the frames. The constructor installs the sources
 * for calendar and loop time; AwaitFrame then either sleeps in real time or just adds one frame to
 * the counter. Counter and calendar shift are atomics shared by the source functions, so a change
 * shows at the next reading of a clock.
 */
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

constexpr std::int64_t frameTime = 16'666'667;
constexpr std::int64_t hurriedPause = 700'000; // servers still answer within the client's limits

// In a window as fast as the game wants to be.
std::int64_t RealFrameTime()
{
    const bool isInWindow = CurrentGraphicsMode() == GraphicsMode::Window && TargetFrameRate() > 0;
    return isInWindow ? std::nano::den / TargetFrameRate() : frameTime;
}

constexpr int nanosecondsPerTick = 100;

// read by all threads
std::atomic<std::int64_t> countedNanoseconds = 0; // in real time, those that were leapt over
std::atomic<std::int64_t> shiftSeconds = 0;

DateTime Shifted(DateTime start, std::int64_t nanoseconds)
{
    return start + TimeSpan(nanoseconds / nanosecondsPerTick + shiftSeconds * TimeSpan::TicksPerSecond);
}

DateTime RealCalendar()
{
    // Leaves out the counted nanoseconds, so leaps of a hurried walk don't move the calendar.
    const std::chrono::nanoseconds sinceEpoch = std::chrono::system_clock::now().time_since_epoch();
    return Shifted(DateTime::FromUnixSeconds(0), sinceEpoch.count());
}

std::int64_t PassedAndCounted()
{
    // The first call sets the zero point.
    static const auto start = std::chrono::steady_clock::now();
    return (std::chrono::steady_clock::now() - start).count() + countedNanoseconds;
}

DateTime CountedCalendar() { return Shifted(DateTime(2026, 6, 1, 12, 0, 0, TimeKind::Utc), countedNanoseconds); }

}

WalkTime::WalkTime(bool isReal) : _isReal(isReal)
{
    WallClock::SetSource(isReal ? RealCalendar : CountedCalendar);
    SetRealTimeSource(isReal ? PassedAndCounted : [] { return countedNanoseconds.load(); });
}

double WalkTime::Now() const { return ToSeconds(RealNanoseconds()); }

double WalkTime::AwaitFrame()
{
    if (_isReal)
    {
        const auto now = RealNanoseconds();
        // A late frame starts from now, so lost time isn't made up by a burst of short frames.
        _nextFrame = std::max(_nextFrame + std::max(_isHurried ? 2 : 1, _frameLength) * RealFrameTime(), now);
        const auto pause = _isHurried ? std::min(_nextFrame - now, hurriedPause) : _nextFrame - now;
        std::this_thread::sleep_for(std::chrono::nanoseconds(pause));
        // Leaps over what the short sleep left. Hurried at 60 frames a second, a frame is 33.3 ms:
        // about 0.7 are slept and some 32.6 counted. If the sleep took longer than the frame,
        // nothing is added.
        if (_isHurried)
            countedNanoseconds += std::max<std::int64_t>(_nextFrame - RealNanoseconds(), 0);
    }
    else
        countedNanoseconds += frameTime;
    return ToSeconds(RealNanoseconds() - CurrentFrameClock().PassedNow());
}

void WalkTime::SetCalendarShift(std::int64_t seconds) { shiftSeconds = seconds; }

}
