/*
 * Finds the cost of the shortest way between two cells with a plain A* over the baked graph. Cost
 * takes the most promising entry from a heap and hands its neighbours to Reach, which notes better
 * ways and pushes them. The notes per cell are kept between searches and told apart by a search
 * number.
 */
#pragma once

#include "battle/match/ground/baked_graph.h"

#include <algorithm>
#include <vector>

namespace Tests
{

// A* from cell to cell, which knows nothing of jumps: what routes and their speed are measured against.
class PlainSearch
{
public:
    using Cell = Lib::Engine::Mathematics::Vector2Int;

    // Keeps a reference, so the graph must outlive the search.
    explicit PlainSearch(const Lib::Engine::Pathfinding::BakedGraph& graph) : _graph(graph), _ways(graph.CellCount()) {}

    // no step cuts a corner
    bool CanStep(Cell from, Cell step) const
    {
        return _graph.IsTraversable(from.x + step.x, from.y + step.y) &&
               _graph.IsTraversable(from.x + step.x, from.y) && _graph.IsTraversable(from.x, from.y + step.y);
    }

    // in cells; -1 without a route
    float Cost(Cell start, Cell finish)
    {
        // Makes all notes of earlier searches stale at once, without clearing a value per cell.
        _search++;
        _open.clear();
        Reach(start, 0, finish);
        while (!_open.empty())
        {
            // With greater as the order, the smallest total is at the front.
            std::ranges::pop_heap(_open, std::greater(), &Entry::Total);
            Entry entry = _open.back();
            _open.pop_back();
            if (entry.Place == finish)
                return entry.Walked;
            // A cell reached again by a shorter way is pushed twice; the longer entry is dropped
            // here.
            if (entry.Walked > WayTo(entry.Place).Walked)
                continue;
            for (int dir = 0; dir < Grid::DIRECTIONS; dir++)
                if (Cell step(Grid::DX[dir], Grid::DY[dir]); CanStep(entry.Place, step))
                    Reach(entry.Place + step, entry.Walked + (dir < Grid::DiagonalMin ? 1 : Grid::SQRT2), finish);
        }
        return -1;
    }

    // of the shortest way on open ground
    static float OpenCost(Cell from, Cell to)
    {
        // Diagonal steps cover the shorter side: 5 by 2 cells cost 3 + 2 * 1.414, about 5.83.
        Cell way = glm::abs(to - from);
        return float(std::abs(way.x - way.y)) + Grid::SQRT2 * float(std::min(way.x, way.y));
    }

private:
    using Grid = Lib::Engine::Pathfinding::JPSConstants;

    struct Entry
    {
        float Total, Walked;
        Cell Place;
    };

    struct Way
    {
        int Search = 0;
        float Walked = 0;
    };

    Way& WayTo(Cell cell) { return _ways[_graph.IndexOf(cell.x, cell.y)]; }

    void Reach(Cell cell, float walked, Cell finish)
    {
        // equal ways differ by rounding
        Way& way = WayTo(cell);
        if (way.Search == _search && way.Walked <= walked + 0.001f)
            return;
        way = {_search, walked};
        _open.push_back({walked + OpenCost(cell, finish), walked, cell});
        std::ranges::push_heap(_open, std::greater(), &Entry::Total);
    }

    const Lib::Engine::Pathfinding::BakedGraph& _graph;
    std::vector<Way> _ways;
    std::vector<Entry> _open;
    int _search = 0;
};

}
