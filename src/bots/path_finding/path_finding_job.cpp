/*
 * Searches a grid with A* that jumps along precomputed distances instead of stepping from cell to
 * cell. Execute moves blocked ends, queues the start and pops the cheapest node until that is the
 * finish's cell; nodes popped earlier queue their successors. _arrivals holds a queued cell's best
 * cost and parent, from which the route is read backward. Queue and arrivals serve one search
 * after another, so a search that has begun must end in FinishPathFinding, or the next would meet
 * its leftovers.
 */
#include "bots/path_finding/path_finding_job.h"

#include <algorithm>
#include <cmath>
#include <limits>

namespace Lib::Engine::Pathfinding
{

using Grid = JPSConstants;

static constexpr float Refused = std::numeric_limits<float>::max();
static constexpr int NotAhead = std::numeric_limits<std::int16_t>::max();
// A bypass ends where what it finds costs this much more than where it began.
static constexpr float BypassCostLimit = 8;

static int Sign(int value) { return (value > 0) - (value < 0); }
static bool IsFinite(Vector2 point) { return std::isfinite(point.x) && std::isfinite(point.y); }

PathFindingJob::PathFindingJob(const BakedGraphProvider& bakedGraphProvider, bool diagonalBypass,
                               std::int32_t maxInserts)
    : _graph(bakedGraphProvider.Graph()),
      _diagonalBypass(diagonalBypass),
      _bucketPriorityQueue(_graph.CellCount(), maxInserts, Grid::GRAPH_DIAMETER_UPPER_BOUND),
      _arrivals(_graph.CellCount()),
      _openList(maxInserts)
{
    _pathOutput.reserve(Grid::GRAPH_DIAMETER_UPPER_BOUND);
}

void PathFindingJob::InitSearch(Vector2 startPoint, Vector2 finishPoint)
{
    _startPoint = startPoint;
    _finishPoint = finishPoint;
}

void PathFindingJob::Execute()
{
    // Cleared before the check, so that a request with NaN or infinity answers with no route
    // rather than with the previous one.
    _pathOutput.clear();
    _openListLength = 0;
    if (!IsFinite(_startPoint) || !IsFinite(_finishPoint))
        return;

    InitPathFinding();
    for (Node node; !_hasFailed && _bucketPriorityQueue.FindMin(node); PushSuccessors(node))
        if (Vector2Int(node.X, node.Y) == _finishCell)
        {
            ReconstructPath(node);
            break;
        }
    FinishPathFinding();
}

std::span<const Vector2> PathFindingJob::FindPath(Vector2 startPoint, Vector2 finishPoint)
{
    InitSearch(startPoint, finishPoint);
    Execute();
    return GetPath();
}

void PathFindingJob::InitPathFinding()
{
    _hasFailed = false;
    RepairPathEnds();
    const Node start{static_cast<std::int16_t>(_startCell.x), static_cast<std::int16_t>(_startCell.y), Grid::DIRECTIONS,
                     _graph.IndexOf(_startCell.x, _startCell.y), Heuristic(_startCell.x, _startCell.y)};
    _bucketPriorityQueue.SetMinCost(start.Total());
    PushIfBetter(start, start.Index);
}

void PathFindingJob::RepairPathEnds()
{
    auto cellInBounds = [&](Vector2 point) {
        return glm::clamp(BakedGraphProvider::GetGridCellByCoords(point).Value, Vector2Int(0), _graph.Size() - 1);
    };
    _finishCell = cellInBounds(_finishPoint);
    // The start moves first, toward the finish's original cell, and the finish then moves toward
    // the start's new one. The finish is tested in between, while it still is the cell that was
    // asked for.
    _startCell = FindNearestTraversable(cellInBounds(_startPoint), _finishCell);
    _isValidFinish = _graph.GetTraversability(_finishCell.x, _finishCell.y);
    _finishCell = FindNearestTraversable(_finishCell, _startCell);
}

Vector2Int PathFindingJob::FindNearestTraversable(Vector2Int from, Vector2Int to) const
{
    // Goes diagonally until it shares a row or column with the goal, then straight: from (0, 0) to
    // (5, 2) over (1, 1), (2, 2), (3, 2) and (4, 2). If all are walls it returns `to` untested.
    while (from != to && !_graph.GetTraversability(from.x, from.y))
        from += glm::sign(to - from);
    return from;
}

void PathFindingJob::ReconstructPath(const Node& finishNode)
{
    if (_isValidFinish)
        _pathOutput.push_back(_finishPoint);
    // the start is its own parent
    for (std::int32_t index = finishNode.Index, child = -1; index != child; index = _arrivals[index].Parent - 1)
    {
        _pathOutput.push_back(GraphCell{{index / _graph.Size().y, index % _graph.Size().y}}.GetCenterPosition());
        child = index;
    }
    std::ranges::reverse(_pathOutput);
}

void PathFindingJob::FinishPathFinding()
{
    _bucketPriorityQueue.Clear();
    // Only queued cells have an arrival, so the rest of the grid needs no reset. The list keeps
    // its length, because GetOpenList is read after the search.
    for (std::int32_t index : GetOpenList())
        _arrivals[index] = {};
}

void PathFindingJob::PushSuccessors(const Node& cur)
{
    for (auto* dir = &Grid::PRUNED_DIRS[cur.Direction * Grid::MAX_PRUNED_DIRS]; *dir >= 0; dir++)
    {
        int distance = GetJumpDistance(cur, *dir);
        if (distance <= 0)
            continue;
        if (_diagonalBypass && *dir >= Grid::DiagonalMin)
            BypassDiagonal(cur, *dir, distance);
        else
            PushJump(cur, cur.Index, *dir, distance);
    }
}

// Walks along a diagonal and queues what branches off it, instead of the points on it.
void PathFindingJob::BypassDiagonal(Node walker, int dir, int distance)
{
    // Branches name the node where the diagonal began as their parent, not the point where they
    // leave it: that point isn't queued here and may have no arrival through which ReconstructPath
    // could go back.
    const std::int32_t parent = walker.Index;
    const float base = walker.Total();
    for (float best = base; distance >= 1; distance = GetJumpDistance(walker, dir))
    {
        // a finish on the diagonal itself must not be walked over
        Vector2Int next = Vector2Int(walker.X, walker.Y) + distance * Vector2Int(Grid::DX[dir], Grid::DY[dir]);
        // With a base of 20, a best of 28 or more ends the bypass: the next point is queued like
        // an ordinary node and continues when its turn comes.
        if (best - base >= BypassCostLimit || next == _finishCell)
        {
            PushJump(walker, parent, dir, distance);
            return;
        }

        MakeJump(walker, dir, distance);
        int alongX = Grid::ComponentOf(dir, 0), alongY = Grid::ComponentOf(dir, 1);
        if (int jump = GetJumpDistance(walker, alongX); jump >= 1)
            best = PushJump(walker, parent, alongX, jump);
        if (int jump = GetJumpDistance(walker, alongY); jump >= 1)
            best = std::min(PushJump(walker, parent, alongY, jump), best);
    }
}

float PathFindingJob::PushJump(Node node, std::int32_t parentIndex, int dir, int distance)
{
    MakeJump(node, dir, distance);
    return _bucketPriorityQueue.IsPopped(node.Index) ? Refused : PushIfBetter(node, parentIndex);
}

float PathFindingJob::PushIfBetter(const Node& node, std::int32_t parentIndex)
{
    const float cost = node.Total();
    Arrival& arrival = _arrivals[node.Index];
    if (arrival.Parent != 0 && cost > arrival.Cost)
        return Refused;

    // the queue has as much room as the open list
    if (!_bucketPriorityQueue.Push(node, cost))
    {
        _hasFailed = true;
        return Refused;
    }
    // Written only after the push has succeeded, along with the open list, so that no arrival
    // escapes the reset.
    arrival = {parentIndex + 1, cost};
    _openList[_openListLength++] = node.Index;
    return cost;
}

Vector2Int PathFindingJob::Heuristic(int x, int y) const
{
    int dx = std::abs(x - _finishCell.x), dy = std::abs(y - _finishCell.y);
    return {std::abs(dx - dy), std::min(dx, dy)};
}

// the steps to the finish, or on a diagonal to its row or column
int PathFindingJob::DistanceToGoal(int dir, int x, int y) const
{
    int dx = _finishCell.x - x, dy = _finishCell.y - y;
    if (Sign(dx) != Grid::DX[dir] || Sign(dy) != Grid::DY[dir])
        return NotAhead;
    return dir < Grid::DiagonalMin ? std::abs(dx) + std::abs(dy) : std::min(std::abs(dx), std::abs(dy));
}

int PathFindingJob::GetJumpDistance(const Node& node, int dir)
{
    int jump = _graph.GetJumpDistance(dir, node.X, node.Y);
    // A negative jump counts the free steps before a wall. With -5 and the finish 3 steps ahead
    // the answer is 3; with the finish 6 steps ahead it stays -5, and the callers skip the
    // direction.
    if (int toGoal = DistanceToGoal(dir, node.X, node.Y); toGoal <= std::abs(jump))
        jump = toGoal;

    // only damaged tables lead off the grid
    if (jump > 0 && !_graph.InBounds(node.X + jump * Grid::DX[dir], node.Y + jump * Grid::DY[dir]))
    {
        _hasFailed = true;
        return 0;
    }
    return jump;
}

void PathFindingJob::MakeJump(Node& node, int dir, int distance) const
{
    int x = node.X + distance * Grid::DX[dir], y = node.Y + distance * Grid::DY[dir];
    Vector2Int walked = dir < Grid::DiagonalMin ? Vector2Int(distance, 0) : Vector2Int(0, distance);
    // Swaps the old estimate for the new one and adds the steps walked. With the finish 7 columns
    // and 3 rows away, 3 diagonal steps toward it give (4, 3) - (4, 3) + (4, 0) + (0, 3) = (4, 3),
    // so the total stays the same.
    node = {static_cast<std::int16_t>(x), static_cast<std::int16_t>(y), dir, _graph.IndexOf(x, y),
            node.Cost - Heuristic(node.X, node.Y) + Heuristic(x, y) + walked};
}

float LengthOf(std::span<const Vector2> route)
{
    float length = 0;
    for (std::size_t i = 1; i < route.size(); i++)
        length += glm::distance(route[i - 1], route[i]);
    return length;
}

}
