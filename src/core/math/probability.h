#pragma once

#include "engine/describe/forward.h"

namespace Lib::Engine::Mathematics
{

// An authored chance in percent, with two decimals. A disabled one doesn't restrict anything: it reads as 100 %.
class Probability
{
public:
    Probability() = default;
    constexpr explicit Probability(float probability) : _enabled(true), _value(probability) {}

    static const Probability Always;

    // from a part of 1
    static Probability FromNormalized(float normalized) { return Probability(NormalizedToProbability(normalized)); }

    bool Enabled() const { return _enabled; }
    // begins with 100 %
    void SetEnabled(bool enabled);

    float Value() const { return _enabled ? _value : 100; }
    void SetValue(float value) { *this = Probability(TruncProbability(value)); }

    // as a part of 1
    float Normalized() const { return _enabled ? _value / 100 : 1; }

    // to two decimals, halves to the even one
    static float TruncProbability(float probability);
    static float NormalizedToProbability(float normalized);

    static void Describe(TypeBuilder<Probability>& type);

private:
    bool _enabled = false;
    float _value = 0;
};

inline constexpr Probability Probability::Always{100};

}
