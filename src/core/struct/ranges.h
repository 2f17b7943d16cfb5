#pragma once

#include "engine/base/vectors.h"
#include "engine/describe/forward.h"

#include <cstdint>

// Config values with two ends, both inclusive. Nothing keeps the lower end below the upper one.

namespace Lib::Struct
{

struct FloatRange
{
    float Min = 0;
    float Max = 0;

    constexpr FloatRange() = default;
    constexpr FloatRange(float min, float max) : Min(min), Max(max) {}
    explicit FloatRange(Engine::Vector2 ends) : Min(ends.x), Max(ends.y) {}

    // from the process-wide random numbers, both ends possible
    float RandomInRange() const;

    bool IsInsideRange(float value) const { return Min <= value && value <= Max; }

    // from Min at 0 to Max at 1, and no further
    float Lerp(float t) const;

    // the value, or the end that it lies beyond
    float Clamp(float value) const { return value < Min ? Min : value > Max ? Max : value; }

    bool operator==(const FloatRange&) const = default;

    static void Describe(Engine::TypeBuilder<FloatRange>& type);
};

struct IntRange
{
    std::int32_t Min = 0;
    std::int32_t Max = 0;

    constexpr IntRange() = default;
    constexpr IntRange(std::int32_t min, std::int32_t max) : Min(min), Max(max) {}

    bool IsInsideRange(std::int32_t value) const { return Min <= value && value <= Max; }

    bool operator==(const IntRange&) const = default;

    static void Describe(Engine::TypeBuilder<IntRange>& type);
};

}
