/*
 * Points the two spans of a graph into its block of memory; a fresh block of zeros reads as walls
 * without jumps.
 */
#include "battle/match/ground/baked_graph.h"

namespace Lib::Engine::Pathfinding
{

BakedGraph::BakedGraph(Vector2Int size) : BakedGraph(size, MappedMemory::Zeros(TablesLength(size))) {}

BakedGraph::BakedGraph(Vector2Int size, MappedMemory tables) : _size(size), _tables(std::move(tables))
{
    auto cells = static_cast<std::size_t>(CellCount());
    JumpDistance = {reinterpret_cast<std::int16_t*>(_tables.Bytes().data()), cells * JPSConstants::DIRECTIONS};
    TraversabilityGrid = _tables.Bytes().last(cells);
}

std::size_t BakedGraph::TablesLength(Vector2Int size)
{
    // 17 bytes a cell, so 2400 x 2400 cells take 97,920,000.
    return static_cast<std::size_t>(size.x * size.y) * (JPSConstants::DIRECTIONS * sizeof(std::int16_t) + 1);
}

}
