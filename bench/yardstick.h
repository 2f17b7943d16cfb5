#pragma once

// What work costs, whoever else uses the machine.
//
// Others share its cores, from inside and outside. Who waits for a core doesn't spend processor time; but that, too, is
// up to two and a half times as much in one minute as in another. So a fixed piece of work tells how fast they are now.

#include <algorithm>
#include <array>
#include <cstdint>
#include <ctime>
#include <thread>
#include <vector>

inline double SecondsOf(clockid_t clock)
{
    timespec time{};
    clock_gettime(clock, &time);
    return static_cast<double>(time.tv_sec) + static_cast<double>(time.tv_nsec) / 1e9;
}

// What this process has worked, in seconds: other programs on the machine don't count.
inline double ProcessorSeconds() { return SecondsOf(CLOCK_PROCESS_CPUTIME_ID); }

// the same of the calling thread alone
inline double ThreadSeconds() { return SecondsOf(CLOCK_THREAD_CPUTIME_ID); }

// How long a frame or a build would take on eight cores that nobody else uses: as long as the main thread works, and
// what the others work beside it, which keeps five of the cores busy.
inline double SecondsOnIdleCores(double mainThread, double others) { return mainThread + others / 5; }

// Processor seconds for arithmetic, branches and scattered reads, which a frame consists of.
inline double SecondsOfFixedWork()
{
    std::vector<float> table(1 << 16, 1.0f);
    std::uint32_t place = 1;
    const double start = ThreadSeconds();
    for (int round = 0; round < 10'000; ++round)
    {
        for (auto& value : table)
            value = value * 0.999f + 0.5f;
        for (int step = 0; step < 4000; ++step)
        {
            place = place * 1664525 + 1013904223;
            if (auto& value = table[place >> 16]; value > 1)
                value -= 1;
        }
    }
    asm volatile("" ::"r"(table.data()) : "memory");
    return ThreadSeconds() - start;
}

// How many times as long work takes just now as on the quiet cores for which limits of time are written.
inline double SlownessOfCores()
{
    constexpr double quietSeconds = 0.087;
    std::array<double, 9> seconds;
    for (auto& each : seconds)
        std::jthread([&each] { each = SecondsOfFixedWork(); }); // a new thread comes to another core
    std::ranges::sort(seconds);
    return std::max(seconds[seconds.size() / 2] / quietSeconds, 1.0);
}
