/*
 * Counts values in equal buckets and estimates averages and percentiles from the counts and a
 * running sum. Percentiles are first turned into a rank, which is then located by walking the
 * buckets from the lowest.
 */
#include "telemetry/fixed_memory_number_statistics.h"

#include "engine/base/numbers.h"

#include <algorithm>
#include <cmath>
#include <limits>

namespace App::Statistics
{

using Lib::Engine::TruncTo;

static constexpr float NoValue = std::numeric_limits<float>::quiet_NaN();

FixedMemoryNumberStatistics::FixedMemoryNumberStatistics(std::uint16_t resolution, float maxRecognizedValue)
    : _stepSize(maxRecognizedValue / resolution),
      _counts(resolution)
{
    if (resolution == 0)
        throw Lib::Engine::OutOfRangeError("A histogram needs a bucket.", "resolution");
}

void FixedMemoryNumberStatistics::Record(float value)
{
    if (std::isnan(value))
        return;
    // With 10 buckets up to 100, a value of 100 gives index 10 and is moved to the last, 9. The
    // sum below takes the value as it is, so the average may exceed the largest bucket.
    ++_counts[std::min(TruncTo<std::size_t>(value / _stepSize), _counts.size() - 1)];
    ++_total;
    _totalValue += value;
}

void FixedMemoryNumberStatistics::Reset()
{
    std::ranges::fill(_counts, 0);
    _total = 0;
    _totalValue = 0;
}

float FixedMemoryNumberStatistics::GetAverage() const
{
    return _total < 1 ? NoValue : _totalValue / static_cast<float>(_total);
}

float FixedMemoryNumberStatistics::GetPercentile(float percent) const
{
    // Of 200 values, 75 percent asks for number 150.
    return GetStatisticForNum(TruncTo<std::int32_t>(static_cast<double>(_total) * percent / 100));
}

float FixedMemoryNumberStatistics::GetStatisticForNum(std::int32_t targetNum) const
{
    if (targetNum < 1)
        return NoValue;

    std::int32_t before = 0;
    // With counts 2 and 4 and a step of 10, number 3 is the first of four in bucket 1: (1/4 + 1) *
    // 10 = 12.5. The count divided by is at least 1, since an empty bucket cannot bring the sum up
    // to the target.
    for (std::size_t i = 0; i < _counts.size(); before += _counts[i++])
        if (before + _counts[i] >= targetNum)
            return (static_cast<float>(targetNum - before) / static_cast<float>(_counts[i]) + static_cast<float>(i)) *
                   _stepSize;
    // Reached when the target exceeds the number of values; the answer is then the upper end of
    // the range.
    return static_cast<float>(_counts.size()) * _stepSize;
}

}
