#pragma once

#include "bench/yardstick.h"

#include <algorithm>
#include <array>
#include <chrono>
#include <cstdio>
#include <string_view>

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
// most its limit; a time may exceed it by as much as these cores are slower just now. Returns whether it does.
inline bool PrintBar(const char* what, double figure, double limit, const char* unit = "")
{
    constexpr std::string_view times[] = {"ns", "us", "ms", "s", "% of a core"};
    constexpr double noise = 1.1; // of the figure and of the yardstick

    double slowness = 1;
    if (figure > limit && std::ranges::count(times, unit))
        slowness = SlownessOfCores() * noise;
    const bool holds = figure <= limit * slowness;

    std::printf("BAR %s | %.6g %s | at most %.6g", what, figure, unit, limit);
    if (slowness > 1)
        std::printf(" x %.2f on these cores", slowness);
    std::printf(" | %s\n", holds ? "ok" : "SHORT");
    std::fflush(stdout);
    return holds;
}
