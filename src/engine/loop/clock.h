#pragma once

#include <cstdint>

namespace Lib::Engine
{

// The clocks of the frame loop, in seconds. Main thread only, except RealNow().
struct Clock
{
    // Game time: each frame but the first adds its real duration, cut at the largest frame step, times the
    // time scale. Inside the fixed phase both read the fixed clock, which moves by exactly one step.
    static double Now();
    static double Delta();

    // moves a fifth of the way to Delta in each frame
    static double SmoothDelta();

    // Real time at the frame's start, never cut or scaled.
    static double UnscaledNow();
    static double UnscaledDelta();

    // Real time since the process began, read at the call. Any thread.
    static double RealNow();

    // 1 in the first frame, 0 before it
    static std::int64_t FrameNumber();

    // Steps are kept in whole microseconds.
    static double FixedStep();
    static void SetFixedStep(double seconds);
    static double LargestFrameStep();
    static void SetLargestFrameStep(double seconds);

    // 0 stops game time and with it the fixed steps
    static double TimeScale();
    static void SetTimeScale(double scale);
};

}
