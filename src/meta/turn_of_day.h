#pragma once

#include "engine/base/date_time.h"
#include "engine/base/random.h"
#include "engine/loop/delayed_call.h"

#include <algorithm>

namespace Mechanic::Meta
{

// When to ask the meta server for what a new day, week or season brings, in seconds.

// Its clock may be behind, and not all devices shall ask in the same second.
inline double AfterTurnOfDay() { return Lib::Engine::Random::Float(2, 8); }

// Where the server still tells of what is over, the device's clock is ahead: it asks again until both agree.
inline constexpr double PauseOfClockAhead = 60;

// By the calendar: a timer stands still while the device sleeps.
inline void CallAt(Lib::Engine::DateTime time, Lib::Engine::DelayedCall& timer, Lib::Engine::Delegate<void()> call)
{
    const auto left = (time - Lib::Engine::DateTime::UtcNow()).TotalSeconds();
    if (left <= 0)
        timer.After(0, std::move(call));
    else
        timer.After(std::min(left, 1.0), [time, &timer, call] { CallAt(time, timer, call); });
}

}
