#pragma once

#include "battle/match/ground/baked_graph_provider.h"
#include "core/algorithms/bucket_priority_queue.h"

#include <span>
#include <vector>

namespace Lib::Engine::Pathfinding
{

// Finds the shortest route over a baked graph: A* that jumps from one place where a route could turn to the next.
//
// - One job serves any number of searches, and none of them allocates.
// - Its lists are as large as the grid, but zero means none in them, so only what searches touch takes memory.
// - A search that would leave a list or the grid finds no route, and leaves all clean for the next.
class PathFindingJob
{
public:
    static constexpr std::int32_t MAX_INSERTS =
        JPSConstants::MAX_PRUNED_DIRS * JPSConstants::JUMP_POINTS_AMOUNT_UPPER_BOUND;

    // The provider must outlive the job. With the diagonal bypass fewer nodes are queued, but a route leaves out the
    // ends of its diagonals.
    explicit PathFindingJob(const BakedGraphProvider& bakedGraphProvider, bool diagonalBypass = false,
                            std::int32_t maxInserts = MAX_INSERTS);

    void SetDiagonalBypass(bool value) { _diagonalBypass = value; }

    // An end inside a wall moves toward the other one until it is free.
    void InitSearch(Vector2 startPoint, Vector2 finishPoint);
    void Execute();

    // The start's cell, the turns, the finish's cell and, unless it had to be moved, the finish itself. Empty without a
    // route. Valid until the next search.
    std::span<const Vector2> GetPath() const { return _pathOutput; }
    // the cells that the last search queued, by their index
    std::span<const std::int32_t> GetOpenList() const
    {
        return {&_openList[0], static_cast<std::size_t>(_openListLength)};
    }

    // the three steps in one
    std::span<const Vector2> FindPath(Vector2 startPoint, Vector2 finishPoint);

private:
    struct Node
    {
        std::int16_t X, Y;
        // of arrival; DIRECTIONS at the start
        std::int32_t Direction;
        std::int32_t Index;
        // straight and diagonal steps: those walked, and the fewest that remain
        Vector2Int Cost;

        std::int32_t GetIndex() const { return Index; }
        float Total() const { return static_cast<float>(Cost.x) + JPSConstants::SQRT2 * static_cast<float>(Cost.y); }
    };

    // The best way to a cell so far. Both are read together, so they share a page.
    struct Arrival
    {
        // its index plus 1
        std::int32_t Parent;
        float Cost;
    };

    void InitPathFinding();
    void RepairPathEnds();
    Vector2Int FindNearestTraversable(Vector2Int from, Vector2Int to) const;
    void ReconstructPath(const Node& finishNode);
    void FinishPathFinding();

    void PushSuccessors(const Node& cur);
    void BypassDiagonal(Node walker, int dir, int distance);
    // These two answer the node's total cost, or the largest float when it wasn't queued.
    float PushJump(Node node, std::int32_t parentIndex, int dir, int distance);
    float PushIfBetter(const Node& node, std::int32_t parentIndex);

    Vector2Int Heuristic(int x, int y) const;
    int DistanceToGoal(int dir, int x, int y) const;
    int GetJumpDistance(const Node& node, int dir);
    void MakeJump(Node& node, int dir, int distance) const;

    const BakedGraph& _graph;
    bool _diagonalBypass;

    Vector2 _startPoint{0, 0}, _finishPoint{0, 0};
    Vector2Int _startCell{0, 0}, _finishCell{0, 0};
    bool _isValidFinish = true;
    bool _hasFailed = false;

    Algorithms::BucketPriorityQueue<Node> _bucketPriorityQueue;
    Algorithms::ZeroedArray<Arrival> _arrivals;
    Algorithms::ZeroedArray<std::int32_t> _openList;
    std::int32_t _openListLength = 0;
    std::vector<Vector2> _pathOutput;
};

// in units
float LengthOf(std::span<const Vector2> route);

}
