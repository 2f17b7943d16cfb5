#pragma once

#include "engine/base/numbers.h"
#include "engine/physics2d/collider2d.h"

#include <glm/common.hpp>

#include <algorithm>
#include <cmath>
#include <cstdint>
#include <vector>

namespace Lib::Engine
{

// Finds the colliders near a place or along a path without looking at all of them.
//
// - The plane is cut into square cells, and each cell lists the colliders whose bounds meet it.
// - The table of cells repeats itself in both directions, so the plane has no end and nothing needs a hash. What stands
//   far away in the same cell fails the test of its bounds.
// - Colliders that cover many cells, such as the borders of the map, stand in one list that every search reads.
// - What a search reports, once each, must still be measured. Its order means nothing.
class CollisionGrid
{
public:
    CollisionGrid();

    void Insert(Collider2D& collider, std::int32_t layers);

    // before the collider's bounds change
    void Remove(Collider2D& collider);

    // Calls visit(collider) for all near the box, until it returns false.
    template <class Visit>
    void VisitBox(Point2D lower, Point2D upper, std::int32_t mask, Visit&& visit);

    // Calls visit(collider) for all near the path of a circle, from its start on. The visitor returns how much of the
    // path is still of interest; less than 0 ends the search.
    template <class Visit>
    void VisitPath(Point2D from, double radius, Point2D direction, double length, std::int32_t mask, Visit&& visit);

private:
    static constexpr int None = -1;
    static constexpr double CellSize = 8;
    static constexpr int Side = 256;
    static constexpr int Giants = Side * Side;
    static constexpr int Farthest = 1 << 24;

    // Rounding must not separate what touches.
    static constexpr double Margin = 0.001;

    struct Entry
    {
        float LowerX, LowerY, UpperX, UpperY;

        // none in an unused entry
        std::int32_t Layers;
        int Next;
        Collider2D* Collider;
    };

    // Columns or rows, both ends included. Far outside they are all the last one, so differences stay small.
    struct Range
    {
        std::int64_t First, Last;

        std::int64_t Count() const { return Last - First + 1; }

        // Can a search go through these cells one by one, and meet none twice?
        bool IsInReach() const { return Count() <= Side && First > -Farthest && Last < Farthest; }
    };

    static Range RangeOf(double lower, double upper)
    {
        return {TruncTo<std::int32_t>(std::floor((lower - Margin) / CellSize)),
                TruncTo<std::int32_t>(std::floor((upper + Margin) / CellSize))};
    }

    static int CellAt(std::int64_t column, std::int64_t row)
    {
        return int((column & (Side - 1)) * Side + (row & (Side - 1)));
    }

    // all cells that a collider's bounds meet
    template <class Visit>
    static void ForEachCell(const PlacedShape& shape, Visit&& visit);

    // Calls test(entry) for the entries of a cell until it returns false, which it returns too.
    template <class Test>
    bool VisitCell(int cell, std::int32_t mask, Test&& test);

    // for searches that reach too far for the table
    template <class Test>
    void VisitAll(std::int32_t mask, Test&& test);

    std::vector<int> _cells;
    std::vector<Entry> _entries;
    int _free = None;
    std::uint64_t _search = 0;
};

template <class Test>
bool CollisionGrid::VisitCell(int cell, std::int32_t mask, Test&& test)
{
    for (int i = _cells[std::size_t(cell)]; i != None;)
    {
        const Entry& entry = _entries[std::size_t(i)];
        i = entry.Next;
        if ((entry.Layers & mask) != 0 && !test(entry))
            return false;
    }
    return true;
}

template <class Test>
void CollisionGrid::VisitAll(std::int32_t mask, Test&& test)
{
    for (const Entry& entry : _entries)
        if ((entry.Layers & mask) != 0 && !test(entry))
            return;
}

template <class Visit>
void CollisionGrid::VisitBox(Point2D lower, Point2D upper, std::int32_t mask, Visit&& visit)
{
    _search++;
    auto test = [&](const Entry& entry) {
        if (entry.LowerX > upper.x || entry.UpperX < lower.x || entry.LowerY > upper.y || entry.UpperY < lower.y ||
            entry.Collider->_lastSearch == _search)
            return true;

        entry.Collider->_lastSearch = _search;
        return bool(visit(*entry.Collider));
    };
    if (!VisitCell(Giants, mask, test))
        return;

    Range columns = RangeOf(lower.x, upper.x), rows = RangeOf(lower.y, upper.y);
    if (!columns.IsInReach() || !rows.IsInReach())
        return VisitAll(mask, test);

    for (auto column = columns.First; column <= columns.Last; column++)
        for (auto row = rows.First; row <= rows.Last; row++)
            if (!VisitCell(CellAt(column, row), mask, test))
                return;
}

template <class Visit>
void CollisionGrid::VisitPath(Point2D from, double radius, Point2D direction, double length, std::int32_t mask,
                              Visit&& visit)
{
    _search++;
    Point2D slope = glm::abs(direction);
    auto test = [&](const Entry& entry) {
        // twice the half sizes, and twice the way to the middle
        double sizeX = double(entry.UpperX) - entry.LowerX + 2 * radius;
        double sizeY = double(entry.UpperY) - entry.LowerY + 2 * radius;
        double wayX = double(entry.UpperX) + entry.LowerX - 2 * from.x;
        double wayY = double(entry.UpperY) + entry.LowerY - 2 * from.y;
        Point2D reach = direction * length;
        if (std::abs(wayX - reach.x) > sizeX + std::abs(reach.x) ||
            std::abs(wayY - reach.y) > sizeY + std::abs(reach.y) ||
            std::abs(direction.x * wayY - direction.y * wayX) > slope.x * sizeY + slope.y * sizeX ||
            entry.Collider->_lastSearch == _search)
            return true;

        entry.Collider->_lastSearch = _search;
        length = visit(*entry.Collider);
        return length >= 0;
    };
    if (!VisitCell(Giants, mask, test))
        return;

    Point2D to = from + direction * length;
    Range columns = RangeOf(std::min(from.x, to.x) - radius, std::max(from.x, to.x) + radius);
    Range rows = RangeOf(std::min(from.y, to.y) - radius, std::max(from.y, to.y) + radius);
    if (!columns.IsInReach() || !rows.IsInReach())
        return VisitAll(mask, test);

    bool isLeftwards = direction.x < 0;
    for (std::int64_t i = 0; i < columns.Count(); i++)
    {
        auto column = isLeftwards ? columns.Last - i : columns.First + i;

        // the part of the path on which the circle meets this column
        double start = 0, end = length;
        if (slope.x > 1e-6)
        {
            double near = double(column + isLeftwards) * CellSize, far = double(column + !isLeftwards) * CellSize;
            double reach = (radius + Margin) / slope.x;
            start = std::max(start, (near - from.x) / direction.x - reach);
            end = std::min(end, (far - from.x) / direction.x + reach);
            if (start > length)
                return;
        }

        double startY = from.y + direction.y * start, endY = from.y + direction.y * end;
        Range part = RangeOf(std::min(startY, endY) - radius, std::max(startY, endY) + radius);
        for (auto row = part.First; row <= part.Last; row++)
            if (!VisitCell(CellAt(column, row), mask, test))
                return;
    }
}

}
