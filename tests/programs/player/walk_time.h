#pragma once

#include <cstdint>

namespace Walks
{

// The clocks of the process, so there is only one of these. Unless time is real, each frame is 1/60 s on all of them
// and the calendar begins on a fixed day.
class WalkTime
{
public:
    static constexpr double FrameSeconds = 1.0 / 60;

    explicit WalkTime(bool isReal);

    bool IsReal() const { return _isReal; }

    // in seconds since the process began
    double Now() const;

    // Lets the time of one frame pass, and answers what the loop has not been told of yet.
    double AwaitFrame();

    // In real time: the loop's clock leaps over the pauses between frames. The calendar doesn't.
    void Hurry(bool isHurried) { _isHurried = isHurried; }

    // In real time: each lasts for so many usual ones, as on a weak phone. A hurried client never has more than 30 a
    // second.
    void LengthenFrames(int times) { _frameLength = times; }

    void SetCalendarShift(std::int64_t seconds);

private:
    const bool _isReal;
    bool _isHurried = false;
    int _frameLength = 1;
    std::int64_t _nextFrame = 0; // in nanoseconds of the loop's clock
};

}
