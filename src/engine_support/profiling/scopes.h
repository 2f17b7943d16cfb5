#pragma once

#include "engine/base/engine_log.h"

#include <chrono>
#include <string_view>

namespace App::Client::Battle::Graphics::Profiling
{

// For a single measurement: tells at its end how long it has lived.
class InstantSample
{
public:
    explicit InstantSample(std::string_view tag) : _tag(tag), _start(std::chrono::steady_clock::now()) {}
    InstantSample(const InstantSample&) = delete;
    InstantSample& operator=(const InstantSample&) = delete;

    ~InstantSample()
    {
        const std::chrono::duration<double> elapsed = std::chrono::steady_clock::now() - _start;
        Lib::Engine::EngineLog::Error("{0} took : {1}", _tag, elapsed.count());
    }

private:
    std::string_view _tag;
    std::chrono::steady_clock::time_point _start;
};

// Marks a section for a profiler from outside. Without one it costs nothing.
struct EngineProfilerScope
{
    explicit EngineProfilerScope(std::string_view /*tag*/) {}
    ~EngineProfilerScope() {}
};

}
