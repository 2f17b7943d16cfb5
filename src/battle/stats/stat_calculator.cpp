#include "battle/stats/stat_calculator.h"

#include "battle/stats/stat_bonus.h"

#include <cmath>
#include <cstdint>

namespace Mechanic::Battle::Impl::Shared::Component::Stats
{

namespace
{

// what is not a number counts as the most
float Clamp(float x, float low, float high)
{
    if (!(x <= high))
        x = high;
    return x < low ? low : x;
}

}

std::optional<float> StatCalculator::CalculateActualStatValue(float baseValue, const StatBonus& bonus, int precision)
{
    float equip = Clamp(1 + bonus.EquipFactor, MIN_EQUIP_FACTOR, MAX_EQUIP_FACTOR);
    float status = Clamp(1 + bonus.StatusFactor, MIN_STATUS_FACTOR, MAX_STATUS_FACTOR);
    float both = Clamp(equip * status, MIN_STATUS_AND_EQUIP_FACTOR, MAX_STATUS_AND_EQUIP_FACTOR);

    float value = bonus.StatusAdd + (bonus.EquipAdd + baseValue) * both;

    // halves to the even number
    double steps = std::nearbyint(double(value * float(precision)));
    if (!(steps >= INT32_MIN && steps <= INT32_MAX))
        return std::nullopt;
    return float(steps) / float(precision);
}

}
