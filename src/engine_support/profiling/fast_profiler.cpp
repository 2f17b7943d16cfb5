/*
 * Adds up timings per tag in one static table and turns them into log text. AddSample files a
 * duration twice, as a count under its whole milliseconds and as exact ticks, so the average keeps
 * the fractions that the listed lengths and the maximum lose. LogProfilingData takes the whole
 * table, ranks the tags and writes them in batches.
 */
#include "engine_support/profiling/fast_profiler.h"

#include "core/logging/debug_logger.h"
#include "engine/base/format.h"

#include <algorithm>
#include <vector>

namespace App::Client::Battle::Graphics::Profiling
{

using Lib::Engine::Format;
using Milliseconds = std::chrono::duration<double, std::milli>;

constexpr int PairsInLine = 20;

Lib::Engine::Map<std::string, FastProfiler::Record> FastProfiler::_tagToRecords;

// AddSample raises Samples right after it makes a record, so a record from the table never divides
// by 0.
double FastProfiler::Record::GetAverage() const { return Milliseconds(Ticks).count() / double(Samples); }

double FastProfiler::Record::GetMax() const
{
    double longest = 0;
    for (auto& [duration, count] : DurationsToCount)
        longest = std::max(longest, duration);
    return longest;
}

void FastProfiler::AddSample(std::string_view tag, Duration duration)
{
    auto& record = _tagToRecords.GetOrAdd(tag);
    // The cast cuts fractions off: 16.9 ms counts under 16, and 0.4 ms under 0.
    record.Add(double(std::chrono::duration_cast<std::chrono::milliseconds>(duration).count()));
    record.Ticks += duration;
    ++record.Samples;
}

static std::string Describe(std::string_view tag, const FastProfiler::Record& record)
{
    auto text = Format("\n{0}| AVG:{1:n3}| MAX:{2}| ALL:", tag, record.GetAverage(), record.GetMax());
    int pairs = 0;
    for (auto& [duration, count] : record.DurationsToCount)
    {
        text += Format("{0}x{1}, ", duration, count);
        if (++pairs % PairsInLine == 0)
            text += '\n';
    }
    return text;
}

void FastProfiler::LogProfilingData()
{
    // Taken out as a whole, so later samples start new records. The pointers gathered below point
    // into this map, which must stay unchanged until the end.
    const auto records = std::exchange(_tagToRecords, {});
    std::vector<const Lib::Engine::Map<std::string, Record>::Entry*> sorted;
    for (auto& entry : records)
        sorted.push_back(&entry);
    std::ranges::sort(sorted, std::greater(), [](auto* entry) { return entry->Value.GetAverage(); });

    std::string text;
    for (std::size_t i = 0; i < sorted.size(); ++i)
    {
        text += Describe(sorted[i]->Key, sorted[i]->Value);
        // With 32 records, entries are written after the 15th, the 30th and the 32nd.
        if ((i + 1) % FLUSH_THRESHOLD == 0 || i + 1 == sorted.size())
            DEBUG_LOG("FastProfiler", std::exchange(text, {}));
    }
}

}
