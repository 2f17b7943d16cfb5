#pragma once

#include <cstdint>

namespace Lib::Engine
{

// What the loop counts and waits compare: the clocks in whole nanoseconds. A sum of doubles would lose
// ticks after days of uptime. Program code reads Clock.
class FrameClock
{
public:
    // Real time since the last call. It counts for the next frame that begins: while paused there is none.
    void PassTime(std::int64_t time) { _passed += time; }
    void BeginFrame();

    // Moves the fixed clock on when a whole step fits into game time. False ends the fixed phase.
    bool BeginFixedStep();

    std::int64_t Now() const { return _isInFixedPhase ? _fixedNow : _now; }
    std::int64_t Delta() const { return _isInFixedPhase ? FixedStep : _delta; }

    // what the next frame will see as its start
    std::int64_t PassedNow() const { return UnscaledNow + _passed; }

    std::int64_t Frame = 0;
    std::int64_t UnscaledNow = 0;
    std::int64_t UnscaledDelta = 0;
    double SmoothDelta = 0;

    std::int64_t FixedStep = 66'000'000;
    std::int64_t LargestFrameStep = 198'000'000;
    double TimeScale = 1;

private:
    std::int64_t _passed = 0;
    std::int64_t _now = 0;
    std::int64_t _delta = 0;
    std::int64_t _fixedNow = 0;
    bool _isInFixedPhase = false;
};

FrameClock& CurrentFrameClock();

// Whole nanoseconds since the process began. Any thread.
std::int64_t RealNanoseconds();

std::int64_t ToNanoseconds(double seconds);
inline double ToSeconds(std::int64_t nanoseconds) { return static_cast<double>(nanoseconds) / 1e9; }

}
