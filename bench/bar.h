#pragma once

#include <cstdio>
#include <ctime>

// What this process has worked, in seconds: other programs on the machine don't count.
inline double ProcessorSeconds()
{
    timespec time{};
    clock_gettime(CLOCK_PROCESS_CPUTIME_ID, &time);
    return static_cast<double>(time.tv_sec) + static_cast<double>(time.tv_nsec) / 1e9;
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
