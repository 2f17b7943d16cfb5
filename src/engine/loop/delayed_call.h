#pragma once

#include "engine/base/date_time.h"
#include "engine/base/delegate.h"
#include "engine/loop/fiber.h"

#include <algorithm>

namespace Lib::Engine
{

// One call that is due later, for objects outside the scenes. A new one replaces the one that waits, and the end of
// this object cancels it. The call may do both.
class DelayedCall
{
public:
    DelayedCall() = default;
    ~DelayedCall() { Cancel(); }
    DelayedCall(const DelayedCall&) = delete;
    DelayedCall& operator=(const DelayedCall&) = delete;

    // game time; 0 or less waits for the next frame
    void After(double seconds, Delegate<void()> call) { Start(Wait::Kind::GameTime, seconds, std::move(call)); }
    void AfterRealTime(double seconds, Delegate<void()> call) { Start(Wait::Kind::RealTime, seconds, std::move(call)); }
    void AtEndOfFrame(Delegate<void()> call) { Start(Wait::Kind::EndOfFrame, 0, std::move(call)); }

    // by the calendar: the other times stand still while the device sleeps
    void At(DateTime time, Delegate<void()> call) { Start(CallAt(time, std::move(call))); }

    void Cancel() { _waiting.Stop(); }
    bool IsDue() const { return _waiting.IsRunning(); }

private:
    static Fiber CallAfter(Wait::Kind kind, double seconds, Delegate<void()> call)
    {
        co_await Wait(kind, seconds, {});
        call();
    }

    static Fiber CallAt(DateTime time, Delegate<void()> call)
    {
        do
            co_await Seconds(std::clamp((time - DateTime::UtcNow()).TotalSeconds(), 0.0, 1.0));
        while (DateTime::UtcNow() < time);
        call();
    }

    void Start(Wait::Kind kind, double seconds, Delegate<void()> call)
    {
        Start(CallAfter(kind, seconds, std::move(call)));
    }

    void Start(Fiber call)
    {
        Cancel();
        _waiting = StartFiber(ProcessHost(), std::move(call));
    }

    FiberHandle _waiting;
};

}
