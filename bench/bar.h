#pragma once

#include <cstdio>

// Prints one bar of a benchmark in the form that bench/bars collects. A figure holds when it is at
// most its limit. Returns whether it does.
inline bool PrintBar(const char* what, double figure, double limit, const char* unit = "")
{
    const bool holds = figure <= limit;
    std::printf("BAR %s | %.6g %s | at most %.6g | %s\n", what, figure, unit, limit, holds ? "ok" : "SHORT");
    std::fflush(stdout);
    return holds;
}
