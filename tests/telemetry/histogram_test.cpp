/*
 * Feeds short lists of numbers to one histogram, emptied before each list, and compares its
 * average, median and 99th percentile with a table.
 */
#include "telemetry/fixed_memory_number_statistics.h"

#include <cmath>
#include <gtest/gtest.h>

using App::Statistics::FixedMemoryNumberStatistics;

TEST(Histogram, InterpolatesInsideItsBuckets)
{
    // Stands for NaN, which equals nothing, itself included.
    constexpr float none = -1;
    const struct
    {
        std::vector<float> Values;
        float Average, Median, Percentile99;
    } cases[] = {
        {{}, none, none, none},
        {{12}, 12, none, none},
        {{1000, 5000}, 3000, 997.5f, 997.5f},
        {{-40, -2}, -21, 2.5f, 2.5f},
        {{1, 2, 11, 12, 13, 14, 501, 502}, 132, 12.5f, 502.5f},
        {{NAN, 7, NAN, 7}, 7, 7.5f, 7.5f},
        {{INFINITY, INFINITY}, INFINITY, 997.5f, 997.5f},
    };
    auto shown = [](float value) { return std::isnan(value) ? none : value; };

    // The results fit buckets of 1000 / 200 = 5: 11 to 14 give 12.5, the middle of 10 to 15.
    // Values beyond the range count in the first or last bucket, as 2.5 or 997.5, but enter the
    // average unchanged.
    FixedMemoryNumberStatistics histogram(200, 1000);
    for (auto& c : cases)
    {
        histogram.Reset();
        for (float value : c.Values)
            histogram.Record(value);
        EXPECT_FLOAT_EQ(shown(histogram.GetAverage()), c.Average);
        EXPECT_FLOAT_EQ(shown(histogram.GetMedian()), c.Median) << c.Average;
        EXPECT_FLOAT_EQ(shown(histogram.GetPercentile(99)), c.Percentile99) << c.Average;
    }
}
