#pragma once

#include "core/math/vector_extension.h"

#include <cstdint>
#include <numbers>

namespace Lib::Engine::Pathfinding
{

using Mathematics::Vector2Int;

// The grid on which routes are searched by jumps, and its directions.
struct JPSConstants
{
    enum CardinalDirections : std::int8_t
    {
        West,
        North,
        East,
        South,
    };

    enum DiagonalDirections : std::int8_t
    {
        DiagonalMin = 4,
        WestNorth = DiagonalMin,
        EastNorth,
        WestSouth,
        EastSouth,
    };

    static constexpr float CELL_SIZE = 0.5f;
    static constexpr Vector2Int GRID_MAP_SIZE{2400, 2400};
    static constexpr std::int32_t MAX_INDEX_2D = GRID_MAP_SIZE.x * GRID_MAP_SIZE.y;
    static constexpr std::int32_t MAX_JUMP_DISTANCE = std::max(GRID_MAP_SIZE.x, GRID_MAP_SIZE.y);
    static constexpr std::int32_t GRAPH_DIAMETER_UPPER_BOUND = 3 * (GRID_MAP_SIZE.x + GRID_MAP_SIZE.y);
    static constexpr std::int32_t JUMP_POINTS_AMOUNT_UPPER_BOUND = 400'000;

    // a cell is a wall when a circle of this radius at its point touches an obstacle
    static constexpr float AGENT_RADIUS = 0.5f;
    static constexpr float SQRT2 = std::numbers::sqrt2_v<float>;

    static constexpr int DIRECTIONS = 8;
    static constexpr int CARDINAL_DIRECTIONS = 4;
    // y grows toward South
    static constexpr int DX[DIRECTIONS] = {-1, 0, 1, 0, -1, 1, -1, 1};
    static constexpr int DY[DIRECTIONS] = {0, -1, 0, 1, -1, -1, 1, 1};
    // the two components of each diagonal
    static constexpr std::int8_t DIAGONAL_DIRECTION_COMPOSITES[] = {West, North, East, North, West, South, East, South};

    // Where a search goes on from a cell: one row for each direction of arrival, ended by -1. The start has the last.
    static constexpr int MAX_PRUNED_DIRS = 6;
    // clang-format off
    static constexpr std::int8_t PRUNED_DIRS[] = {
        North, West,  South,     WestNorth, WestSouth, -1,
        North, West,  East,      WestNorth, EastNorth, -1,
        South, North, East,      EastSouth, EastNorth, -1,
        South, West,  East,      WestSouth, EastSouth, -1,
        West,  North, WestNorth, -1,        -1,        -1,
        East,  North, EastNorth, -1,        -1,        -1,
        West,  South, WestSouth, -1,        -1,        -1,
        East,  South, EastSouth, -1,        -1,        -1,
        West,  North, East,      South,     WestNorth, EastNorth, WestSouth, EastSouth, -1,
    };
    // clang-format on

    // 0: the one along x, 1: the one along y
    static constexpr int ComponentOf(int diagonal, int which)
    {
        return DIAGONAL_DIRECTION_COMPOSITES[2 * (diagonal - DiagonalMin) + which];
    }
};

struct GraphCell
{
    Vector2Int Value{0, 0};

    std::int32_t X() const { return Value.x; }
    std::int32_t Y() const { return Value.y; }

    // the point at which the cell was tested
    Vector2 GetCenterPosition() const { return Vector2(Value) * JPSConstants::CELL_SIZE; }
};

}
