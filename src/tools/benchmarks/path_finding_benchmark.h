#pragma once

#include "bots/path_finding/path_finding_job.h"
#include "engine/render/color32.h"
#include "tools/benchmarks/base_benchmark.h"

#include <string>
#include <vector>

namespace App::Benchmarks
{

struct PathEnds
{
    Lib::Engine::Vector2 Start, Finish;
};

// Both on free cells of one window of 60 by 60. An InvalidOperationError on a grid that has no such cells.
PathEnds RandomValidShortPath(const Lib::Engine::Pathfinding::BakedGraphProvider& ground);

// The job's last search, a pixel for each cell: free ones blue, opened ones green, the route's points red, its start
// magenta and its finish cyan. What lies outside the grid is left out.
std::vector<Lib::Engine::Color32> DrawSearch(const Lib::Engine::Pathfinding::BakedGraphProvider& ground,
                                             const Lib::Engine::Pathfinding::PathFindingJob& job, PathEnds ends);

// Searches between random points of the battle map. Each case leaves a picture in the temporary cache folder.
class PathFindingBenchmark final : public BaseBenchmark
{
public:
    static void Describe(Lib::Engine::TypeBuilder<PathFindingBenchmark>& type);

private:
    void RunAllBenchmarks() override;
};

}
