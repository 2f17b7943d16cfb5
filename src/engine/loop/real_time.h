#pragma once

#include <cstdint>

namespace Lib::Engine
{

// Nanoseconds since the process began. It is called from every thread that asks for the time.
using RealTimeSource = std::int64_t (*)();

// Where Clock::RealNow gets its reading, for programs whose runs must not depend on the machine's speed. None: the
// system's clock.
void SetRealTimeSource(RealTimeSource source);

}
