#pragma once

#include "engine/ui/layout/layout_group.h"

namespace Lib::Engine
{

enum class GridConstraint
{
    Flexible, // as many in a line as fit
    FixedColumnCount,
    FixedRowCount
};

void Describe(EnumBuilder<GridConstraint>& values);

// Puts the children into equal cells, beginning at the top left.
class GridLayoutGroup : public LayoutGroup
{
public:
    const Vector2& CellSize() const { return _cellSize; }

    const Vector2& Spacing() const { return _spacing; }

    GridConstraint Constraint() const { return _constraint; }

    int ConstraintCount() const { return _constraintCount; }

    LayoutSizes Measure(RectAxis axis) override;
    void Arrange(RectAxis axis) override;

    static void Describe(TypeBuilder<GridLayoutGroup>& type);

private:
    void OnResized(RectAxes axes) override;

    // the axis on which the number of cells is given, or follows from the room
    RectAxis LimitedAxis() const;
    int MostCells() const;
    int CellsAlong(RectAxis axis, int members) const;
    float LengthOf(RectAxis axis, int cells) const;

    Vector2 _cellSize{100, 100};
    Vector2 _spacing{0, 0};
    RectAxis _startAxis = RectAxis::Horizontal; // fills row after row
    GridConstraint _constraint = GridConstraint::Flexible;
    int _constraintCount = 2;

    int _arrangedWith = 0; // MostCells() in the last pass
};

}
