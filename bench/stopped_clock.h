#pragma once

#include "engine/base/wall_clock.h"

// Countdowns tick by the wall clock, and a screen is at rest between two ticks.
inline void StopWallClock()
{
    static const auto now = Lib::Engine::DateTime::UtcNow();
    Lib::Engine::WallClock::SetSource([] { return now; });
}
