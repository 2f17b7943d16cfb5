/*
 * Health arithmetic: Add and Sub only return the new value for the caller to store, while
 * ScaleWithHealthMax writes it.
 */
#include "battle/foundation/components/life_components.h"

#include "engine/base/numbers.h"

#include <algorithm>

namespace Mechanic::Battle::Impl::Shared::Component::Stats
{

// in 64 bits: a monster's health and a large hit pass the limits of 32 together
std::int32_t Health::Add(std::int32_t value, std::int32_t max) const
{
    return std::int32_t(std::max<std::int64_t>(0, std::min<std::int64_t>(std::int64_t(Value) + value, max)));
}

std::int32_t Health::Sub(std::int32_t value) const
{
    // With 30 health, a loss of 50 gives 0, and one of -10 gives min(30, 40) = 30.
    return std::int32_t(std::max<std::int64_t>(0, std::min<std::int64_t>(Value, std::int64_t(Value) - value)));
}

void Health::ScaleWithHealthMax(std::int32_t previousHealthMax, std::int32_t newHealthMax)
{
    // Avoids dividing by zero. Otherwise 50 of 200 becomes 75 of 300.
    if (previousHealthMax == 0)
        Value = newHealthMax;
    else
        Value = Lib::Engine::RoundTo<std::int32_t>(float(Value) / float(previousHealthMax) * float(newHealthMax));
}

}
