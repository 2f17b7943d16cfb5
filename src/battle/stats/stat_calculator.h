#pragma once

#include <optional>

namespace Mechanic::Battle::Impl::Shared::Component::Stats
{

struct StatBonus;

struct StatCalculator
{
    static constexpr float MIN_EQUIP_FACTOR = 0.05f;
    static constexpr float MAX_EQUIP_FACTOR = 5;
    static constexpr float MIN_STATUS_FACTOR = 0.05f;
    static constexpr float MAX_STATUS_FACTOR = 5;
    static constexpr float MIN_STATUS_AND_EQUIP_FACTOR = 0.05f;
    static constexpr float MAX_STATUS_AND_EQUIP_FACTOR = 5;

    // The changed stat, in steps of 1 / precision and before its limits. None when it is too large to count, or not a
    // number.
    static std::optional<float> CalculateActualStatValue(float baseValue, const StatBonus& bonus, int precision);
};

}
