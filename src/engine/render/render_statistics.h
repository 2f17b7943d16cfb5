#pragma once

#include <cstdint>
#include <string_view>
#include <vector>

namespace Lib::Engine
{

// What drawing costs, for developers' programs and benchmarks.
struct RenderStatistics
{
    // A step of the pipeline, or a profiling scope of a command buffer.
    struct Row
    {
        std::string_view Name;
        int Draws = 0;
        int Triangles = 0;
        double Seconds = 0; // only while MeasuresTime is on
    };

    // Waits for the device after each row, which slows the frame.
    bool MeasuresTime = false;

    // of the last frame that was drawn
    std::vector<Row> Rows;
    int Draws = 0;
    int Triangles = 0;
    int FullscreenPasses = 0; // copies and filters of a whole target

    // on the device now
    int Textures = 0;
    std::int64_t TextureBytes = 0;
    std::int64_t MeshBytes = 0;

    // since the start
    std::int64_t TexturesMade = 0;
    std::int64_t ProgramsCompiled = 0;
    std::int64_t ReadsFromDevice = 0;
    std::int64_t BytesUploaded = 0;
};

RenderStatistics& CurrentRenderStatistics();

}
