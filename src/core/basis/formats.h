#pragma once

#include "engine/base/date_time.h"

#include <cstdint>
#include <string>

// Numbers and times as screens show them.

namespace Lib::Basis
{

// "512.0B", "1.5KB", "3.2MB"
std::string DownloadSize(std::int64_t sizeInBytes);

// 1994 is "MCMXCIV", 0 an empty text. A number outside 0 to 3999 is an OutOfRangeError.
std::string ToRoman(std::int32_t number);

inline constexpr Engine::TimeSpan FULL_DAY{Engine::TimeSpan::TicksPerDay};

// The time of day: from 0 to below 24 hours, also for a negative span.
Engine::TimeSpan CycleTo24Hour(Engine::TimeSpan span);

}
