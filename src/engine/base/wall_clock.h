#pragma once

#include "engine/base/date_time.h"

namespace Lib::Engine
{

// Where DateTime::UtcNow gets its reading. Simulations that run faster than real time bring their own.
struct WallClock
{
    // is called from every thread that asks for the time
    using Source = DateTime (*)();

    // None: the system's clock. Returns the source before.
    static Source SetSource(Source source);

    static DateTime Read();
};

}
