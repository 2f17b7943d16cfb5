#pragma once

namespace Lib::Engine::Mathematics
{

// Adds up values of different weight, to read their average in the end. Nothing changes the sum itself:
// every Add returns a new one.
class WeightedSum
{
public:
    constexpr WeightedSum() = default;
    constexpr WeightedSum(float sumOfElementsXWeight, float sumOfWeights)
        : _sumOfWeights(sumOfWeights),
          _sumOfElementsXWeight(sumOfElementsXWeight)
    {}

    // not a number for an empty sum
    constexpr float GetNormalizedWeightedSum() const { return _sumOfElementsXWeight / _sumOfWeights; }

    [[nodiscard]] constexpr WeightedSum Add(float value, float weight) const
    {
        return {_sumOfElementsXWeight + value * weight, _sumOfWeights + weight};
    }

    [[nodiscard]] constexpr WeightedSum Add(WeightedSum other) const
    {
        return {_sumOfElementsXWeight + other._sumOfElementsXWeight, _sumOfWeights + other._sumOfWeights};
    }

    [[nodiscard]] static constexpr WeightedSum Add(WeightedSum a, float aWeight, WeightedSum b, float bWeight)
    {
        return {a._sumOfElementsXWeight * aWeight + b._sumOfElementsXWeight * bWeight,
                a._sumOfWeights * aWeight + b._sumOfWeights * bWeight};
    }

private:
    float _sumOfWeights = 0;
    float _sumOfElementsXWeight = 0;
};

}
