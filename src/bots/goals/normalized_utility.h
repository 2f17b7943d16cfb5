#pragma once

#include <compare>

namespace Mechanic::Battle::Impl::Server::Bots
{

// How much something is worth to a bot, from 0 to 1. Every result is clamped; what is no number counts as 1.
class NormalizedUtility
{
public:
    constexpr NormalizedUtility(float value = 0) : _value(value < 0 ? 0 : value < 1 ? value : 1) {}

    constexpr float Value() const { return _value; }

    friend constexpr NormalizedUtility operator+(NormalizedUtility a, NormalizedUtility b)
    {
        return a._value + b._value;
    }
    friend constexpr NormalizedUtility operator-(NormalizedUtility a, NormalizedUtility b)
    {
        return a._value - b._value;
    }
    friend constexpr NormalizedUtility operator*(NormalizedUtility a, NormalizedUtility b)
    {
        return a._value * b._value;
    }
    friend constexpr auto operator<=>(NormalizedUtility, NormalizedUtility) = default;

private:
    float _value;
};

}
