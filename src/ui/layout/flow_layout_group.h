#pragma once

#include "engine/ui/layout/layout_group.h"

namespace Lib::Engine::UI
{

// Sets its children as a text sets words: in rows that wrap downward, or in columns that wrap to the right.
class FlowLayoutGroup final : public LayoutGroup
{
public:
    float SpacingX = 0;
    float SpacingY = 0;
    bool ExpandHorizontalSpacing = false; // a line's spare room goes between its children, also in columns
    bool ChildForceExpandWidth = false;
    bool ChildForceExpandHeight = false;
    bool InvertOrder = false; // only where lines are stacked from the bottom or the right

    LayoutSizes Measure(RectAxis axis) override;
    void Arrange(RectAxis axis) override;

    static void Describe(TypeBuilder<FlowLayoutGroup>& type);

private:
    struct Item
    {
        Ref<RectTransform> Rect;
        float Length; // as it prefers them, along its line and across it
        float Thickness;
    };

    struct Line
    {
        std::size_t First = 0;
        std::size_t Count = 0;
        float Length = 0;
        float Thickness = 0;
        float Offset = 0; // from the edge at which lines are stacked
    };

    void OnResized(RectAxes axes) override;

    float Spacing(RectAxis axis) const { return axis == RectAxis::Horizontal ? SpacingX : SpacingY; }
    bool Expands(RectAxis axis) const;
    bool StacksFromFarEdge() const { return ShareBefore(Alignment(), Other(_startAxis)) == 1; }
    const Item& ItemOf(const Line& line, std::size_t place) const;

    // Answers the size of all lines together, with the padding.
    float BreakLines();
    void PlaceAlong(const Line& line);
    void PlaceAcross(const Line& line, float total);

    RectAxis _startAxis = RectAxis::Horizontal; // fills rows
    std::vector<Item> _items;
    std::vector<Line> _lines;
};

}
