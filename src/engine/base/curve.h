#pragma once

#include <utility>
#include <vector>

namespace Lib::Engine
{

struct CurveKey
{
    float Time = 0;
    float Value = 0;
    float SlopeIn = 0;
    float SlopeOut = 0;

    bool operator==(const CurveKey&) const = default;
};

// An authored function of one number: cubic between its keys, constant outside of them.
class Curve
{
public:
    Curve() = default;
    explicit Curve(std::vector<CurveKey> keys) : Keys(std::move(keys)) {}

    // ascending by time
    std::vector<CurveKey> Keys;

    // 0 without keys. An infinite slope holds the earlier key's value until the next one.
    float Evaluate(float time) const;

    bool operator==(const Curve&) const = default;
};

}
