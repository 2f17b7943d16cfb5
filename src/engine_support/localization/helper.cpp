#include "engine_support/localization/helper.h"

#include "engine/base/format.h"
#include "engine_support/localization/localization_manager.h"

#include <cstdint>

namespace Lib::Localization
{

using Engine::TimeSpan;

static NamedParameters::value_type Parameter(const char* name, std::int64_t number)
{
    return {name, Engine::Format("{0}", number)};
}

// the span in whole units, a started one included
static std::int64_t Ceiling(TimeSpan span, std::int64_t unit)
{
    return span.Ticks / unit + (span.Ticks % unit > 0 ? 1 : 0);
}

std::string Helper::ToLocalizedString(TimeSpan span, TimeUnit precision)
{
    auto show = [](std::string_view text, const NamedParameters& parameters) {
        return LocalizationManager::Instance().LocalizeTextWithParams(text, true, parameters);
    };

    if (precision == TimeUnit::Day)
        return show("[DAYS]{{terms.d}}", {Parameter("[DAYS]", Ceiling(span, TimeSpan::TicksPerDay))});
    if (span.Ticks >= TimeSpan::TicksPerDay)
        return show("[DAYS]{{terms.d}} [HOURS]{{terms.h}}",
                    {Parameter("[DAYS]", span.Days()), Parameter("[HOURS]", span.Hours())});

    if (precision == TimeUnit::Hour)
        return show("[HOURS]{{terms.h}}", {Parameter("[HOURS]", Ceiling(span, TimeSpan::TicksPerHour))});
    if (span.Ticks >= TimeSpan::TicksPerHour)
        return show("[HOURS]{{terms.h}} [MIN]{{terms.min}}",
                    {Parameter("[HOURS]", span.Hours()), Parameter("[MIN]", span.Minutes())});

    if (precision == TimeUnit::Minute)
        return show("[MIN]{{terms.min}}", {Parameter("[MIN]", Ceiling(span, TimeSpan::TicksPerMinute))});
    if (span.Ticks >= TimeSpan::TicksPerMinute)
        return show("[MIN]{{terms.min}} [SEC]{{terms.sec}}",
                    {Parameter("[MIN]", span.Minutes()), Parameter("[SEC]", span.Seconds())});

    return show("[SEC]{{terms.sec}}", {Parameter("[SEC]", span.Seconds())});
}

}
