#pragma once

#include "battle/match/ground/baked_graph.h"

// Makes the graph of the level that is loaded.
namespace Lib::Engine::Pathfinding
{

// the layers that stop a fighter
std::int32_t ObstacleMask();
// of the level's colliders on these layers
std::int32_t ObstaclesHash();

// The three steps below, in their order.
BakedGraph GenerateGraph(std::int32_t collidersHash, Vector2Int size = JPSConstants::GRID_MAP_SIZE);

// One physics query for each cell.
void ComputeTraversabilityGrid(BakedGraph& graph);
// Walls up all but the largest region, so that a route leads from every free cell to every other.
void ComputeConnectedComponents(BakedGraph& graph);
// For a graph whose jumps are still zero.
void ComputeJumpDistances(BakedGraph& graph);

}
