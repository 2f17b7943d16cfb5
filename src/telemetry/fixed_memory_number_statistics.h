#pragma once

#include <cstdint>
#include <vector>

namespace App::Statistics
{

// A histogram of equal buckets from 0 to a largest value: recording takes constant time and no memory.
//
// Percentiles are interpolated inside their bucket. Where one asks for less than the first value it is NaN, as the
// average of nothing is.
class FixedMemoryNumberStatistics
{
public:
    FixedMemoryNumberStatistics(std::uint16_t resolution, float maxRecognizedValue);

    // What lies outside counts in the nearest bucket; NaN is ignored.
    void Record(float value);
    void Reset();

    std::int32_t NumValues() const { return _total; }
    float TotalValue() const { return _totalValue; }

    float GetAverage() const;
    float GetMedian() const { return GetStatisticForNum(_total / 2); }
    // from 0 to 100
    float GetPercentile(float percent) const;
    // the smallest value is number 1
    float GetStatisticForNum(std::int32_t targetNum) const;

private:
    float _stepSize;
    std::vector<std::int32_t> _counts;
    std::int32_t _total = 0;
    float _totalValue = 0;
};

}
