#pragma once

#include "engine/ui/layout/layout_group.h"

namespace Lib::Engine
{

// Puts the children in one line.
//
// Along it they get their preferred size. Spare room goes to the flexible ones by share; missing room is taken evenly
// from the span between preferred and minimum. Across it they fill the group, unless they have a size of their own.
class LineLayoutGroup : public LayoutGroup
{
public:
    RectAxis Direction() const { return _direction; }

    // between neighbours
    float Spacing() const { return _spacing; }
    void SetSpacing(float spacing) { Change(_spacing, spacing); }

    LayoutSizes Measure(RectAxis axis) override;
    void Arrange(RectAxis axis) override;

    static void Describe(TypeBuilder<LineLayoutGroup>& type);

protected:
    explicit LineLayoutGroup(RectAxis direction) : _direction(direction) {}

private:
    void OnResized(RectAxes axes) override { Layout::MarkInside(*this, axes); }
    LayoutSizes MeasureLine(std::span<RectTransform* const> members);
    void ArrangeAlong();
    void ArrangeAcross();

    const RectAxis _direction;
    float _spacing = 0;
    std::vector<LayoutSizes> _wanted; // by each member, along the line
};

// A row, from left to right.
class HorizontalLayoutGroup : public LineLayoutGroup
{
public:
    HorizontalLayoutGroup() : LineLayoutGroup(RectAxis::Horizontal) {}

    static void Describe(TypeBuilder<HorizontalLayoutGroup>& type);
};

// A column, from top to bottom.
class VerticalLayoutGroup : public LineLayoutGroup
{
public:
    VerticalLayoutGroup() : LineLayoutGroup(RectAxis::Vertical) {}

    static void Describe(TypeBuilder<VerticalLayoutGroup>& type);
};

}
