/*
 * Advances the frame loop's clocks in whole nanoseconds and hands them out in seconds. BeginFrame
 * turns the real time gathered since the last frame into unscaled time and, once cut and scaled,
 * into game time. BeginFixedStep then lets a second clock follow game time, one step per call. The
 * Clock functions all read or set the single FrameClock here, except RealNow, which asks the
 * steady clock or the source set in its place.
 */
#include "engine/loop/clock.h"

#include "engine/base/error.h"
#include "engine/base/numbers.h"
#include "engine/loop/frame_clock.h"
#include "engine/loop/real_time.h"

#include <algorithm>
#include <atomic>
#include <chrono>

namespace Lib::Engine
{
namespace
{

const auto processStart = std::chrono::steady_clock::now();
std::atomic<RealTimeSource> realTimeSource = nullptr;

// Rounds to microseconds first: 0.02 becomes 20000 and is returned as 20000000 nanoseconds.
// Testing the rounded value refuses a step so small that it becomes 0, with which BeginFixedStep
// would never catch up.
std::int64_t WholeMicroseconds(double seconds, const char* parameter)
{
    auto step = RoundTo<std::int64_t>(seconds * 1e6);
    if (step <= 0 || seconds > 3600)
        throw OutOfRangeError("A step takes from a microsecond to an hour.", parameter);
    return step * 1000;
}

}

void FrameClock::BeginFrame()
{
    // nothing came before the first frame, so no time has passed in it
    UnscaledDelta = Frame == 0 ? 0 : _passed;
    UnscaledNow += _passed;
    _passed = 0;
    Frame++;

    // Only game time is cut. If 250 ms passed, the largest step is 100 ms and the scale 0.5, game
    // time moves by 50 ms while UnscaledDelta stays at 250.
    auto cut = static_cast<double>(std::min(UnscaledDelta, LargestFrameStep));
    _delta = RoundTo<std::int64_t>(cut * TimeScale);
    _now += _delta;

    SmoothDelta += (ToSeconds(_delta) - SmoothDelta) / 5;
}

bool FrameClock::BeginFixedStep()
{
    // To be called until it returns false. With steps of 20 ms, the fixed clock at 100 and game
    // time at 145, it moves to 120 and 140 and then stops, since 160 lies ahead; the 5 ms left
    // over count in the next frame. The last call also ends the fixed phase.
    _isInFixedPhase = _fixedNow + FixedStep <= _now;
    if (_isInFixedPhase)
        _fixedNow += FixedStep;
    return _isInFixedPhase;
}

FrameClock& CurrentFrameClock()
{
    static FrameClock clock;
    return clock;
}

void SetRealTimeSource(RealTimeSource source) { realTimeSource = source; }

std::int64_t RealNanoseconds()
{
    // Loaded once, so the test and the call see the same source even if another thread changes it.
    if (auto source = realTimeSource.load())
        return source();

    auto passed = std::chrono::steady_clock::now() - processStart;
    return std::chrono::duration_cast<std::chrono::nanoseconds>(passed).count();
}

std::int64_t ToNanoseconds(double seconds) { return RoundTo<std::int64_t>(seconds * 1e9); }

double Clock::Now() { return ToSeconds(CurrentFrameClock().Now()); }
double Clock::Delta() { return ToSeconds(CurrentFrameClock().Delta()); }
double Clock::SmoothDelta() { return CurrentFrameClock().SmoothDelta; }
double Clock::UnscaledNow() { return ToSeconds(CurrentFrameClock().UnscaledNow); }
double Clock::UnscaledDelta() { return ToSeconds(CurrentFrameClock().UnscaledDelta); }
double Clock::RealNow() { return ToSeconds(RealNanoseconds()); }
std::int64_t Clock::FrameNumber() { return CurrentFrameClock().Frame; }

double Clock::FixedStep() { return ToSeconds(CurrentFrameClock().FixedStep); }
void Clock::SetFixedStep(double seconds) { CurrentFrameClock().FixedStep = WholeMicroseconds(seconds, "FixedStep"); }

double Clock::LargestFrameStep() { return ToSeconds(CurrentFrameClock().LargestFrameStep); }
void Clock::SetLargestFrameStep(double seconds)
{
    CurrentFrameClock().LargestFrameStep = WholeMicroseconds(seconds, "LargestFrameStep");
}

double Clock::TimeScale() { return CurrentFrameClock().TimeScale; }
void Clock::SetTimeScale(double scale)
{
    // The negated form refuses NaN as well.
    if (!(scale >= 0 && scale <= 100))
        throw OutOfRangeError("The time scale lies between 0 and 100.", "TimeScale");
    CurrentFrameClock().TimeScale = scale;
}

}
