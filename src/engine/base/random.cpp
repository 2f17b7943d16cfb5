#include "engine/base/random.h"

#include "engine/base/error.h"
#include "engine/base/process.h"

#include <cassert>
#include <cmath>
#include <limits>
#include <numbers>
#include <random>

namespace Lib::Engine
{

namespace
{

RandomState& Shared()
{
    assert(IsMainThread());
    static RandomState state = [] {
        std::random_device system;
        return RandomState{static_cast<uint64_t>(system()) << 32 | system()};
    }();
    return state;
}

// in [a, b) for a < b, and a for a = b
int32_t Between(RandomState& state, int32_t a, int32_t b)
{
    double range = static_cast<double>(b) - a;
    return static_cast<int32_t>(a + static_cast<int64_t>(state.NextDouble() * range));
}

}

// SplitMix64: a counter whose bits are mixed by two multiplications.
uint64_t RandomState::Next()
{
    uint64_t mixed = Value += 0x9E3779B97F4A7C15u;
    mixed = (mixed ^ mixed >> 30) * 0xBF58476D1CE4E5B9u;
    mixed = (mixed ^ mixed >> 27) * 0x94D049BB133111EBu;
    return mixed ^ mixed >> 31;
}

double RandomState::NextDouble() { return static_cast<double>(Next() >> 11) * 0x1p-53; }

int32_t RandomStream::Next() { return Between(_state, 0, std::numeric_limits<int32_t>::max()); }

int32_t RandomStream::Next(int32_t a, int32_t b)
{
    if (a > b)
        throw OutOfRangeError("The smallest number is larger than the limit.", "a");
    return Between(_state, a, b);
}

float Random::Float()
{
    // 24 bits fill a float; dividing by the largest makes 1 possible
    constexpr uint64_t largest = (1 << 24) - 1;
    return static_cast<float>(Shared().Next() >> 40) / static_cast<float>(largest);
}

float Random::Float(float a, float b) { return std::lerp(a, b, Float()); }

int32_t Random::Int(int32_t a, int32_t b) { return Between(Shared(), a, b); }

Vector2 Random::InsideUnitCircle()
{
    // the square root makes up for the larger area further out
    float radius = std::sqrt(Float());
    float angle = Float() * 2 * std::numbers::pi_v<float>;
    return {radius * std::cos(angle), radius * std::sin(angle)};
}

void Random::Reseed(uint64_t seed) { Shared() = {seed}; }

}
