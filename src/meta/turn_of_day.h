#pragma once

#include "engine/base/random.h"

namespace Mechanic::Meta
{

// When to ask the meta server for what a new day, week or season brings, in seconds.

// Its clock may be behind, and not all devices shall ask in the same second.
inline double AfterTurnOfDay() { return Lib::Engine::Random::Float(2, 8); }

// Where the server still tells of what is over, the device's clock is ahead: it asks again until both agree.
inline constexpr double PauseOfClockAhead = 60;

}
