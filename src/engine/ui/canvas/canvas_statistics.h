#pragma once

#include <cstdint>

namespace Lib::Engine
{

// What the canvases cost, for developers' programs and benchmarks.
struct CanvasStatistics
{
    // since the start
    std::int64_t Layouts = 0; // passes over one marked root on one axis
    std::int64_t Shapings = 0;
    std::int64_t MeshesBuilt = 0;

    // of the last frame that was drawn
    int Draws = 0;
    float FilledScreens = 0; // the area of all triangles
};

inline CanvasStatistics& CurrentCanvasStatistics()
{
    static CanvasStatistics statistics;
    return statistics;
}

}
