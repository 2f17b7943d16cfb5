/*
 * Breaks the children into lines and places them along and across those lines. BreakLines rebuilds
 * _items and _lines from the current room, and both Measure and Arrange call it before they use
 * its results. The size across the lines depends on the length along them, so the start axis has
 * to be settled first. When lines stack from the far edge, offsets count from that edge and the
 * order within a line is reversed.
 */
#include "ui/layout/flow_layout_group.h"

#include "engine/describe/type_builder.h"

#include <algorithm>

namespace Lib::Engine::UI
{

bool FlowLayoutGroup::Expands(RectAxis axis) const
{
    return axis == RectAxis::Horizontal ? ChildForceExpandWidth : ChildForceExpandHeight;
}

// Far-edge stacking reads a line backwards: with First 2 and Count 3, place 0 is item 4.
const FlowLayoutGroup::Item& FlowLayoutGroup::ItemOf(const Line& line, std::size_t place) const
{
    return _items[line.First + (StacksFromFarEdge() ? line.Count - 1 - place : place)];
}

float FlowLayoutGroup::BreakLines()
{
    const auto across = Other(_startAxis);
    _items.clear();
    for (auto* member : Members())
        _items.push_back({member, Layout::SizesInGroup(*member, _startAxis).Preferred,
                          Layout::SizesInGroup(*member, across).Preferred});
    // Together with ItemOf this restores reading order. A to E, two to a line and stacked from the
    // bottom, become the lines E D, C B and A, which show from the top as A, B C, D E.
    if (InvertOrder && StacksFromFarEdge())
        std::ranges::reverse(_items);

    const float room = Room(_startAxis);
    const float before = Padding().Before(across), after = Padding().Sum(across) - before;
    // There is one line even without children, so back() is valid and the answer is the padding
    // alone.
    _lines.assign(1, {.Offset = StacksFromFarEdge() ? after : before});
    for (std::size_t i = 0; i < _items.size(); ++i)
    {
        // A child longer than the room is cut to it and gets a line to itself.
        const float length = std::min(_items[i].Length, room);
        // The line is copied because push_back may move the vector. With a room of 100 and a
        // spacing of 10, children of 40, 40 and 30 fill 90 and then need 130, so the third starts
        // a new line. Count > 0 keeps an oversized first child from leaving an empty line.
        if (const auto full = _lines.back(); full.Count > 0 && full.Length + Spacing(_startAxis) + length > room)
            _lines.push_back({.First = i, .Offset = full.Offset + full.Thickness + Spacing(across)});

        auto& line = _lines.back();
        line.Length += (line.Count++ > 0 ? Spacing(_startAxis) : 0) + length;
        line.Thickness = std::max(line.Thickness, std::min(_items[i].Thickness, room));
    }
    return _lines.back().Offset + _lines.back().Thickness + (StacksFromFarEdge() ? before : after);
}

LayoutSizes FlowLayoutGroup::Measure(RectAxis axis)
{
    if (axis != _startAxis)
    {
        const float total = BreakLines();
        return {total, total};
    }

    // Lines can wrap down to one child each, so the largest minimum decides: 30, 80 and 50 with a
    // padding of 20 give 100.
    float largest = 0;
    for (auto* member : Members())
        largest = std::max(largest, Layout::SizesInGroup(*member, axis).Min);
    return {largest + Padding().Sum(axis)};
}

void FlowLayoutGroup::Arrange(RectAxis axis)
{
    const float total = BreakLines();
    for (auto& line : _lines)
        axis == _startAxis ? PlaceAlong(line) : PlaceAcross(line, total);
}

void FlowLayoutGroup::PlaceAlong(const Line& line)
{
    const float room = Room(_startAxis), spare = room - line.Length;
    const auto count = static_cast<float>(line.Count);
    float start = Padding().Before(_startAxis), gap = Spacing(_startAxis), growth = 0;
    // Spare room is used in just one way. Two children of 30 with a spacing of 10 in a room of 100
    // leave 30: they grow to 45 each, or the gap becomes 40, or centring moves the start by 15.
    if (Expands(_startAxis))
        growth = spare / std::max(count, 1.0f);
    else if (ExpandHorizontalSpacing && line.Count > 1)
        gap += spare / (count - 1);
    else
        start += spare * ShareBefore(Alignment(), _startAxis);

    for (std::size_t place = 0; place < line.Count; ++place)
    {
        auto& item = ItemOf(line, place);
        // Item.Length is still the uncut preference, so the limit from BreakLines is applied
        // again.
        const float length = std::min(item.Length + growth, room);
        if (item.Rect)
            item.Rect->PlaceByLayout(_startAxis, start, length);
        start += length + gap;
    }
}

void FlowLayoutGroup::PlaceAcross(const Line& line, float total)
{
    const auto across = Other(_startAxis);
    const float size = Along(RectOf(*this).Size(), across), share = ShareBefore(Alignment(), across);
    // From the far edge, a size of 100 with offset 10 and thickness 20 starts at 70. Otherwise the
    // whole block shifts: a total of 60 in 100, centred, moves by 20.
    const float start =
        StacksFromFarEdge() ? size - line.Offset - line.Thickness : line.Offset + (size - total) * share;
    for (std::size_t place = 0; place < line.Count; ++place)
    {
        auto& item = ItemOf(line, place);
        const float thickness = Expands(across) ? line.Thickness : item.Thickness;
        if (item.Rect)
            item.Rect->PlaceByLayout(across, start + (line.Thickness - thickness) * share, thickness);
    }
}

void FlowLayoutGroup::OnResized(RectAxes axes)
{
    Layout::MarkInside(*this, axes);
    // A new length along the lines can change the breaks, and with them the size across.
    if (Has(axes, _startAxis))
        Layout::Mark(*this, Only(Other(_startAxis)));
}

void FlowLayoutGroup::Describe(TypeBuilder<FlowLayoutGroup>& type)
{
    type.Define<LayoutGroup>({
        FIELD(SpacingX),
        FIELD(SpacingY),
        FIELD(ExpandHorizontalSpacing),
        FIELD(ChildForceExpandWidth),
        FIELD(ChildForceExpandHeight),
        FIELD(InvertOrder),
        FIELD(_startAxis, .Json = "StartAxis"),
    });
}

}
