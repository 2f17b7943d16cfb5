#pragma once

#include "engine/base/ordered_map.h"

#include <chrono>
#include <cstdint>
#include <string>
#include <string_view>

// Times sections of the program for developers. Main thread only.
namespace App::Client::Battle::Graphics::Profiling
{

// Collects how long tagged sections took:
//
//   FastProfiler::Sample sample("BuildingViewRoofSystem");
class FastProfiler
{
public:
    using Duration = std::chrono::steady_clock::duration;

    static constexpr int FLUSH_THRESHOLD = 15; // records in one entry of the log

    // of one tag
    class Record
    {
    public:
        Lib::Engine::Map<double, std::int32_t> DurationsToCount; // whole milliseconds
        Duration Ticks{};                                        // of all samples
        std::uint64_t Samples = 0;

        // with room for more lengths than there are, so that a slow frame costs no allocation too
        Record() { DurationsToCount.Reserve(30); }

        void Add(double duration) { ++DurationsToCount.GetOrAdd(duration); }

        // in milliseconds
        double GetAverage() const;
        double GetMax() const;
    };

    // Counts from its making to its end, also when an error ends it.
    class Sample
    {
    public:
        explicit Sample(std::string_view tag) : _tag(tag), _start(std::chrono::steady_clock::now()) {}
        Sample(const Sample&) = delete;
        Sample& operator=(const Sample&) = delete;
        ~Sample() { AddSample(_tag, std::chrono::steady_clock::now() - _start); }

    private:
        std::string_view _tag;
        std::chrono::steady_clock::time_point _start;
    };

    static void AddSample(std::string_view tag, Duration duration);

    // Writes what was collected, the slowest first, and forgets it. Builds without debug logging only forget.
    static void LogProfilingData();

private:
    static Lib::Engine::Map<std::string, Record> _tagToRecords;
};

}
