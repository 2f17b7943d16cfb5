#pragma once

#include "battle/match/ground/baked_graph_provider.h"
#include "tools/level/layout.h"

namespace App::Level
{

struct Routes
{
    Lib::Engine::Pathfinding::BakedGraphProvider Graph;

    // from each start position to each later one, and from the first to each place
    std::vector<std::vector<Vector2>> Ways{};

    // between start positions: the largest length against the straight line
    float LongestDetour = 1;
};

// Bakes the graph of the scene that is open, and proves on it that all of the layout can be reached.
Routes BakeRoutes(const Layout& layout, Lib::Engine::Pathfinding::Vector2Int graphSize, MapFaults& faults);

}
