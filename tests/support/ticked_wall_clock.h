#pragma once

#include "engine/base/date_time.h"
#include "engine/base/wall_clock.h"
#include "engine/loop/clock.h"

// While it lives, the wall clock follows the game's time: the dead become long dead after the same ticks however fast
// these run. For programs in which only the main thread asks for the time.
class TickedWallClock
{
public:
    TickedWallClock() = default;
    ~TickedWallClock() { Lib::Engine::WallClock::SetSource(_before); }
    TickedWallClock(const TickedWallClock&) = delete;
    TickedWallClock& operator=(const TickedWallClock&) = delete;

private:
    static Lib::Engine::DateTime Read()
    {
        using namespace Lib::Engine;
        return DateTime(2000, 1, 1, TimeKind::Utc) + TimeSpan::FromSeconds(Clock::Now());
    }

    Lib::Engine::WallClock::Source _before = Lib::Engine::WallClock::SetSource(&Read);
};
