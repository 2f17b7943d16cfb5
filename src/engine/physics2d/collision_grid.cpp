/*
 * Keeps colliders in linked lists, one list for each cell of the table and one for giants. Insert
 * puts an entry with slightly widened bounds into the list of each cell that the collider's placed
 * shape meets, and Remove walks the same cells to take them out. The placed shape must therefore
 * be the same at both calls. Entries link to each other by index in one vector, and freed ones
 * wait in a list for the next Insert.
 */
#include "engine/physics2d/collision_grid.h"

#include <limits>

namespace Lib::Engine
{

namespace
{

constexpr std::int64_t MaxCellsPerCollider = 64;

// The next float outwards, so that rounding never cuts off a part of the collider.
float RoundedDown(double value) { return std::nextafter(float(value), -std::numeric_limits<float>::infinity()); }
float RoundedUp(double value) { return std::nextafter(float(value), std::numeric_limits<float>::infinity()); }

}

CollisionGrid::CollisionGrid() : _cells(Giants + 1, None) {}

template <class Visit>
void CollisionGrid::ForEachCell(const PlacedShape& shape, Visit&& visit)
{
    Range columns = RangeOf(shape.Lower.x, shape.Upper.x), rows = RangeOf(shape.Lower.y, shape.Upper.y);
    // Bounds from 0 to 60 both ways meet cells -1 to 7, as Margin reaches over the edge: 9 times 9
    // is 81, so the collider goes to Giants. Testing the columns first keeps the product from
    // overflowing.
    if (columns.Count() > MaxCellsPerCollider || columns.Count() * rows.Count() > MaxCellsPerCollider)
        return visit(Giants);

    for (auto column = columns.First; column <= columns.Last; column++)
        for (auto row = rows.First; row <= rows.Last; row++)
            visit(CellAt(column, row));
}

void CollisionGrid::Insert(Collider2D& collider, std::int32_t layers)
{
    const PlacedShape& shape = collider._placed;
    Entry entry{RoundedDown(shape.Lower.x - Margin),
                RoundedDown(shape.Lower.y - Margin),
                RoundedUp(shape.Upper.x + Margin),
                RoundedUp(shape.Upper.y + Margin),
                layers,
                None,
                &collider};

    ForEachCell(shape, [&](int cell) {
        int place = _free;
        if (place == None)
        {
            place = int(_entries.size());
            _entries.emplace_back();
        }
        else
        {
            _free = _entries[std::size_t(place)].Next;
        }
        entry.Next = std::exchange(_cells[std::size_t(cell)], place);
        _entries[std::size_t(place)] = entry;
    });
}

void CollisionGrid::Remove(Collider2D& collider)
{
    ForEachCell(collider._placed, [&](int cell) {
        int* link = &_cells[std::size_t(cell)];
        // The collider must be in this list, since the walk doesn't look for its end.
        while (_entries[std::size_t(*link)].Collider != &collider)
            link = &_entries[std::size_t(*link)].Next;

        int place = *link;
        // VisitAll runs over the whole vector, so a free entry must match no mask.
        _entries[std::size_t(place)].Layers = 0;
        *link = std::exchange(_entries[std::size_t(place)].Next, _free);
        _free = place;
    });
}

}
