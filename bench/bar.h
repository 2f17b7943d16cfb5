#pragma once

#include <algorithm>
#include <array>
#include <chrono>
#include <cstdio>
#include <ctime>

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

// Seconds per call of each action, in the fastest of some rounds with so many calls. They take turns, so that all meet
// the same machine: others share it, and its processor changes its speed.
template <class... Action>
std::array<double, sizeof...(Action)> FastestCalls(int rounds, int calls, const Action&... actions)
{
    std::array<double, sizeof...(Action)> best;
    best.fill(1e9);
    for (int round = 0; round < rounds; ++round)
    {
        auto* place = best.data();
        auto measure = [&](const auto& action) {
            const auto start = std::chrono::steady_clock::now();
            for (int i = 0; i < calls; ++i)
                action();
            const std::chrono::duration<double> time = std::chrono::steady_clock::now() - start;
            *place = std::min(*place, time.count() / calls);
            ++place;
        };
        (measure(actions), ...);
    }
    return best;
}

template <class Action>
double FastestCall(int rounds, int calls, const Action& action)
{
    return FastestCalls(rounds, calls, action)[0];
}

// Prints one bar of a benchmark in the form that bench/bars collects. A figure holds when it is at
// most its limit. Returns whether it does.
inline bool PrintBar(const char* what, double figure, double limit, const char* unit = "")
{
    const bool holds = figure <= limit;
    std::printf("BAR %s | %.6g %s | at most %.6g | %s\n", what, figure, unit, limit, holds ? "ok" : "SHORT");
    std::fflush(stdout);
    return holds;
}
