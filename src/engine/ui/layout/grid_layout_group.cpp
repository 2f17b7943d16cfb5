/*
 * Lays members out in cells of one size. One axis is limited to MostCells cells, and the other
 * takes as many lines as the members then need. Measure and Arrange share this count through
 * CellsAlong and LengthOf. In a flexible grid the count follows from the room, so OnResized checks
 * whether it has changed since the last Arrange.
 */
#include "engine/ui/layout/grid_layout_group.h"

#include "engine/base/numbers.h"
#include "engine/describe/type_builder.h"

#include <algorithm>

namespace Lib::Engine
{

RectAxis GridLayoutGroup::LimitedAxis() const
{
    if (_constraint == GridConstraint::Flexible)
        return _startAxis;
    return _constraint == GridConstraint::FixedColumnCount ? RectAxis::Horizontal : RectAxis::Vertical;
}

int GridLayoutGroup::MostCells() const
{
    if (_constraint != GridConstraint::Flexible)
        return std::max(_constraintCount, 1);

    // a room that is just right may have been rounded down
    constexpr float tolerance = 0.01f;
    const float gap = Along(_spacing, _startAxis);
    // The last cell has no gap after it, so one gap is added to the room. A room of 320 with cells
    // of 100 and gaps of 10 gives 330 / 110 = 3. At least one cell stands on a line, however small
    // the room.
    return std::max(TruncTo<int>((Room(_startAxis) + gap + tolerance) / (Along(_cellSize, _startAxis) + gap)), 1);
}

int GridLayoutGroup::CellsAlong(RectAxis axis, int members) const
{
    if (members == 0)
        return 0;
    // Seven members with at most 3 cells need (7 - 1) / 3 + 1 = 3 lines, the last one partly
    // filled.
    return axis == LimitedAxis() ? std::min(members, MostCells()) : (members - 1) / MostCells() + 1;
}

float GridLayoutGroup::LengthOf(RectAxis axis, int cells) const
{
    const float gap = Along(_spacing, axis);
    return cells > 0 ? static_cast<float>(cells) * (Along(_cellSize, axis) + gap) - gap : 0;
}

// On the start axis a flexible grid asks for one cell at least and prefers all members on one
// line. Elsewhere the smallest and preferred lengths are the same.
LayoutSizes GridLayoutGroup::Measure(RectAxis axis)
{
    const int members = static_cast<int>(Members().size());
    const float padding = Padding().Sum(axis);
    // what it wants here must not follow from what it has
    if (_constraint == GridConstraint::Flexible && axis == _startAxis)
        return {padding + LengthOf(axis, std::min(members, 1)), padding + LengthOf(axis, members)};

    const float length = padding + LengthOf(axis, CellsAlong(axis, members));
    return {length, length};
}

void GridLayoutGroup::Arrange(RectAxis axis)
{
    const int members = static_cast<int>(Members().size());
    // The start axis need not be the limited one. Five members in 2 fixed columns, started
    // vertically, make 3 per line, so index 4 lands in column 1, row 1. At least 1 keeps the
    // division below valid.
    const auto perLine = static_cast<std::size_t>(std::max(CellsAlong(_startAxis, members), 1));
    const float start = StartOf(axis, LengthOf(axis, CellsAlong(axis, members)));
    const float size = Along(_cellSize, axis);
    // The number of lines on this axis came from MostCells, so the count is kept for OnResized to
    // compare.
    if (axis != LimitedAxis())
        _arrangedWith = MostCells();
    ForEachMember([&](RectTransform& member, std::size_t index) {
        const auto cell = axis == _startAxis ? index % perLine : index / perLine;
        member.PlaceByLayout(axis, start + static_cast<float>(cell) * (size + Along(_spacing, axis)), size);
    });
}

void GridLayoutGroup::OnResized(RectAxes axes)
{
    Layout::MarkInside(*this, axes);
    // Another count means another number of lines, and so another length across them, which the
    // layout around the grid has to learn.
    if (MostCells() != _arrangedWith)
        Layout::Mark(*this, Only(Other(LimitedAxis())));
}

void Describe(EnumBuilder<GridConstraint>& values)
{
    values.Define({VALUE(Flexible), VALUE(FixedColumnCount), VALUE(FixedRowCount)});
}

void GridLayoutGroup::Describe(TypeBuilder<GridLayoutGroup>& type)
{
    type.Define<LayoutGroup>({
        FIELD(_cellSize, .Json = "cell"),
        FIELD(_spacing, .Json = "spacing"),
        FIELD(_startAxis, .Json = "startAxis"),
        FIELD(_constraint, .Json = "constraint"),
        FIELD(_constraintCount, .Json = "count"),
    });
    type.AlsoCalled("Grid");
}

}
