#pragma once

#include "engine/base/date_time.h"

#include <string>

namespace Lib::Localization
{

struct Helper
{
    // the finest unit that a text shows
    enum class TimeUnit
    {
        Day,
        Hour,
        Minute,
        Seconds,
    };

    // "5d 3h" in the player's language: the two largest units of the span, or one when the finest comes first.
    static std::string ToLocalizedString(Engine::TimeSpan span, TimeUnit precision);
};

}
