#include "battle/match/ground/graph_bake.h"

#include "battle/abilities/contacts/collision_matrix.h"
#include "battle/abilities/contacts/zarvik_collider.h"
#include "core/algorithms/bucket_priority_queue.h"
#include "engine/physics2d/collision_scene2d.h"
#include "engine_support/scene/layer_holder.h"

#include <vector>

// Most of a grid is wall, whose values are all zero. No step writes them, so they never take memory.
namespace Lib::Engine::Pathfinding
{

namespace
{

using Grid = JPSConstants;
using Labels = Algorithms::ZeroedArray<std::int32_t>;

// Labels the region of a cell and answers its weight. A cell that two neighbours push counts twice; stored graphs
// depend on which region wins, so this stays.
std::int64_t Flood(const BakedGraph& graph, Vector2Int from, std::int32_t label, Labels& labels,
                   std::vector<Vector2Int>& stack)
{
    std::int64_t pops = 0;
    for (stack.push_back(from); !stack.empty(); pops++)
    {
        Vector2Int cell = stack.back();
        stack.pop_back();
        labels[graph.IndexOf(cell.x, cell.y)] = label;
        for (int dir = 0; dir < Grid::CARDINAL_DIRECTIONS; dir++)
        {
            int x = cell.x + Grid::DX[dir], y = cell.y + Grid::DY[dir];
            if (graph.IsTraversable(x, y) && labels[graph.IndexOf(x, y)] == 0)
                stack.emplace_back(x, y);
        }
    }
    return pops;
}

// Calls visit(x, y) for all free cells, each after its neighbour in that direction.
template <class Visit>
void SweepAgainst(const BakedGraph& graph, int dir, Visit visit)
{
    const Vector2Int size = graph.Size();
    for (int column = 0; column < size.x; column++)
    {
        int x = Grid::DX[dir] > 0 ? size.x - 1 - column : column;
        for (int row = 0; row < size.y; row++)
            if (int y = Grid::DY[dir] > 0 ? size.y - 1 - row : row; graph.GetTraversability(x, y))
                visit(x, y);
    }
}

// A wall beside the way has just ended, so a route may have to turn here.
bool IsCardinalJumpPoint(const BakedGraph& graph, int dir, int x, int y)
{
    int dx = Grid::DX[dir], dy = Grid::DY[dir];
    auto opens = [&](int sideX, int sideY) {
        return !graph.IsTraversable(x + sideX - dx, y + sideY - dy) && graph.IsTraversable(x + sideX, y + sideY);
    };
    return opens(dy, dx) || opens(-dy, -dx);
}

int OneStepFarther(int jump) { return jump > 0 ? jump + 1 : jump - 1; }

int CardinalJump(const BakedGraph& graph, int dir, int x, int y)
{
    int nextX = x + Grid::DX[dir], nextY = y + Grid::DY[dir];
    if (!graph.IsTraversable(nextX, nextY))
        return 0;
    if (IsCardinalJumpPoint(graph, dir, nextX, nextY))
        return 1;
    return OneStepFarther(graph.GetJumpDistance(dir, nextX, nextY));
}

int DiagonalJump(const BakedGraph& graph, int dir, int x, int y)
{
    int nextX = x + Grid::DX[dir], nextY = y + Grid::DY[dir];
    // no step cuts a corner
    if (!graph.IsTraversable(nextX, nextY) || !graph.IsTraversable(nextX, y) || !graph.IsTraversable(x, nextY))
        return 0;
    for (int which : {0, 1})
        if (graph.GetJumpDistance(Grid::ComponentOf(dir, which), nextX, nextY) > 0)
            return 1;
    return OneStepFarther(graph.GetJumpDistance(dir, nextX, nextY));
}

}

std::int32_t ObstacleMask()
{
    return Mechanic::Battle::Impl::Shared::CollisionMatrix::GetCollisionMaskForLayer2D(
        LayerHolder::SERVER_CHARACTERS_LAYER);
}

std::int32_t ObstaclesHash()
{
    return Mechanic::Battle::Impl::Shared::ZarvikCollider::GetAllCollidersHash(ObstacleMask());
}

BakedGraph GenerateGraph(std::int32_t collidersHash, Vector2Int size)
{
    BakedGraph graph(size);
    graph.hash = collidersHash;
    ComputeTraversabilityGrid(graph);
    ComputeConnectedComponents(graph);
    ComputeJumpDistances(graph);
    return graph;
}

void ComputeTraversabilityGrid(BakedGraph& graph)
{
    auto& level = CollisionScene2D::Main();
    const std::int32_t mask = ObstacleMask();
    for (int x = 0; x < graph.Size().x; x++)
        for (int y = 0; y < graph.Size().y; y++)
            if (!level.OverlapsAny(GraphCell{{x, y}}.GetCenterPosition(), Grid::AGENT_RADIUS, mask))
                graph.SetTraversability(x, y, true);
}

void ComputeConnectedComponents(BakedGraph& graph)
{
    Labels labels(graph.CellCount());
    std::vector<Vector2Int> stack;
    std::int32_t regions = 0, kept = -1;
    std::int64_t keptWeight = 0;
    SweepAgainst(graph, Grid::WestNorth, [&](int x, int y) {
        if (labels[graph.IndexOf(x, y)] != 0)
            return;
        if (auto weight = Flood(graph, {x, y}, ++regions, labels, stack); weight > keptWeight)
        {
            kept = regions;
            keptWeight = weight;
        }
    });
    SweepAgainst(graph, Grid::WestNorth,
                 [&](int x, int y) { graph.SetTraversability(x, y, labels[graph.IndexOf(x, y)] == kept); });
}

void ComputeJumpDistances(BakedGraph& graph)
{
    // the diagonals come last, since they read their components
    for (int dir = 0; dir < Grid::DIRECTIONS; dir++)
        SweepAgainst(graph, dir, [&](int x, int y) {
            graph.SetJumpDistance(
                dir, x, y, dir < Grid::DiagonalMin ? CardinalJump(graph, dir, x, y) : DiagonalJump(graph, dir, x, y));
        });
}

}
