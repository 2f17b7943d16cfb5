#pragma once

#include "battle/match/ground/jps_constants.h"
#include "engine/base/mapped_memory.h"

#include <cstdint>
#include <span>

namespace Lib::Engine::Pathfinding
{

// Where a fighter can stand, and how far a search may jump from there. For each cell and direction:
//
//    0  no step is possible
//   -k  k steps lead to a wall, past no place where a route could turn
//   +k  k steps lead to such a place
//
// Both tables lie in one block, the jumps first, so that a file can stand in for it.
class BakedGraph
{
public:
    // all walls
    explicit BakedGraph(Vector2Int size = JPSConstants::GRID_MAP_SIZE);
    // The block of another graph of this size. Nothing may be set when it is a file's.
    BakedGraph(Vector2Int size, MappedMemory tables);

    // of the colliders that it was baked for
    std::int32_t hash = 0;

    Vector2Int Size() const { return _size; }
    std::int32_t CellCount() const { return _size.x * _size.y; }
    std::int32_t IndexOf(int x, int y) const { return y + _size.y * x; }

    bool InBounds(int x, int y) const { return x >= 0 && x < _size.x && y >= 0 && y < _size.y; }
    bool IsTraversable(int x, int y) const { return InBounds(x, y) && GetTraversability(x, y); }

    // without a test of the bounds
    bool GetTraversability(int x, int y) const { return TraversabilityGrid[Place(x, y)] != 0; }
    void SetTraversability(int x, int y, bool val) { TraversabilityGrid[Place(x, y)] = val; }
    int GetJumpDistance(int dir, int x, int y) const { return JumpDistance[Place(dir, x, y)]; }
    void SetJumpDistance(int dir, int x, int y, int val)
    {
        JumpDistance[Place(dir, x, y)] = static_cast<std::int16_t>(val);
    }

    // by the cell's index; eight jumps for each
    std::span<std::uint8_t> TraversabilityGrid;
    std::span<std::int16_t> JumpDistance;

    std::span<const std::uint8_t> Tables() const { return _tables.Bytes(); }
    static std::size_t TablesLength(Vector2Int size);

private:
    std::size_t Place(int x, int y) const { return static_cast<std::size_t>(IndexOf(x, y)); }
    std::size_t Place(int dir, int x, int y) const
    {
        return static_cast<std::size_t>(dir) + JPSConstants::DIRECTIONS * Place(x, y);
    }

    Vector2Int _size;
    MappedMemory _tables;
};

}
