#include "engine_support/profiling/fast_profiler.h"

#include "core/logging/debug_logger.h"
#include "tests/support/recorded_log.h"

#include <gtest/gtest.h>

namespace App::Client::Battle::Graphics::Profiling
{

using namespace std::chrono_literals;

TEST(Profiler, KeepsWholeMillisecondsAndTheExactAverage)
{
    FastProfiler::Record record;
    for (auto [milliseconds, ticks] : {std::pair(0, 400us), {0, 600us}, {3, 3500us}})
    {
        record.Add(milliseconds);
        record.Ticks += ticks;
        ++record.Samples;
    }
    EXPECT_EQ(record.DurationsToCount.At(0), 2);
    EXPECT_EQ(record.GetMax(), 3);
    EXPECT_DOUBLE_EQ(record.GetAverage(), 1.5);
}

TEST(Profiler, ReportsTheSlowestFirstAndForgets)
{
    const RecordedLog log;
    for (int tag = 1; tag <= 16; ++tag)
        FastProfiler::AddSample("System" + std::to_string(tag), std::chrono::milliseconds(tag));
    FastProfiler::LogProfilingData();
    FastProfiler::LogProfilingData();

    ASSERT_EQ(log.Lines().size(), HAS_DEBUG_LOGGING ? 2 : 0);
    if (log.Lines().empty())
        return;
    EXPECT_TRUE(log.Lines()[0].contains("\nSystem16| AVG:16.000| MAX:16| ALL:16x1, \nSystem15|")) << log.Lines()[0];
    EXPECT_TRUE(log.Lines()[1].contains("System1| AVG:1.000")) << log.Lines()[1];
}

}
