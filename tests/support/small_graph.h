#pragma once

#include "battle/match/ground/baked_graph_provider.h"
#include "battle/match/ground/graph_bake.h"

namespace Tests
{

// A graph without a level, of so many cells: those for which isFree(x, y) holds are free.
template <class IsFree>
Lib::Engine::Pathfinding::BakedGraph SmallGraph(Lib::Engine::Mathematics::Vector2Int size, IsFree isFree)
{
    Lib::Engine::Pathfinding::BakedGraph graph(size);
    for (int x = 0; x < size.x; x++)
        for (int y = 0; y < size.y; y++)
            if (isFree(x, y))
                graph.SetTraversability(x, y, true);
    ComputeConnectedComponents(graph);
    ComputeJumpDistances(graph);
    return graph;
}

}
