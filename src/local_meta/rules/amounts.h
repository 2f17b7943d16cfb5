#pragma once

#include "engine/base/date_time.h"

#include <algorithm>
#include <cstdint>

namespace App::LocalMeta
{

inline constexpr std::int64_t SecondsPerDay = 86400;

// of the calendar clock, in Unix seconds
inline std::int64_t Now() { return Lib::Engine::DateTime::UtcNow().ToUnixSeconds(); }

// as answers have it
inline std::string TimeText(std::int64_t time)
{
    return Lib::Engine::DateTime::FromUnixSeconds(time).ToText("yyyy-MM-ddTHH:mm:ssZ");
}

// No amount falls below 0 or rises beyond what clients can read.
inline std::int32_t Sum(std::int64_t a, std::int64_t b = 0)
{
    return static_cast<std::int32_t>(std::clamp<std::int64_t>(a + b, 0, INT32_MAX));
}

}
