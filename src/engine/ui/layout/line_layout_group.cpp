/*
 * Measures and places children in one line, along _direction by sharing out room and across it by
 * filling. Along the line both Measure and ArrangeAlong go through MeasureLine, which leaves each
 * member's wishes in _wanted; ArrangeAlong measures again right before placing, so that these
 * match the members by index.
 */
#include "engine/ui/layout/line_layout_group.h"

#include "engine/describe/type_builder.h"
#include "engine/ui/layout/fitters.h"

#include <algorithm>

namespace Lib::Engine
{

// A group is not flexible because a member is: a row that shares its width would take a column's spare height.
LayoutSizes LineLayoutGroup::Measure(RectAxis axis)
{
    LayoutSizes all{0, 0};
    if (axis == _direction)
        all = MeasureLine(Members());
    else
        for (auto* member : Members())
        {
            const auto sizes = Layout::SizesInGroup(*member, axis);
            all = {std::max(all.Min, sizes.Min), std::max(all.Preferred, sizes.Preferred)};
        }
    return {all.Min + Padding().Sum(axis), all.Preferred + Padding().Sum(axis)};
}

LayoutSizes LineLayoutGroup::MeasureLine(std::span<RectTransform* const> members)
{
    // Gaps count in full in both minimum and preferred size, so a squeeze takes nothing from them.
    const float gaps = members.empty() ? 0 : _spacing * static_cast<float>(members.size() - 1);
    LayoutSizes sum{gaps, gaps, 0};
    _wanted.clear();
    for (auto* member : members)
    {
        const auto& sizes = _wanted.emplace_back(Layout::SizesInGroup(*member, _direction));
        sum = {sum.Min + sizes.Min, sum.Preferred + sizes.Preferred, sum.Flexible + sizes.Flexible};
    }
    return sum;
}

void LineLayoutGroup::Arrange(RectAxis axis)
{
    if (axis == _direction)
        ArrangeAlong();
    else
        ArrangeAcross();
}

void LineLayoutGroup::ArrangeAlong()
{
    const auto line = MeasureLine(Members());
    const float spare = Room(_direction) - line.Preferred;
    // With 60 spare and shares 1 and 2, one share is 20, and the members grow by 20 and 40.
    const float perShare = spare > 0 && line.Flexible > 0 ? spare / line.Flexible : 0;
    // The part of the span between preferred and minimum that each member gives up. Members with
    // preferred 120 and 80, minimum 40 and 60, in a room of 150: -50 / -100 = 0.5, which leaves 80
    // and 70. The limit of 1 keeps them at their minimum, and the line then overflows.
    const float squeeze =
        spare < 0 && line.Preferred > line.Min ? std::min(spare / (line.Min - line.Preferred), 1.f) : 0;
    auto sizeOf = [&](const LayoutSizes& wanted) {
        return wanted.Preferred + wanted.Flexible * perShare - (wanted.Preferred - wanted.Min) * squeeze;
    };

    // The whole line goes through the same formula. Once flexible members take the spare room it
    // fills the room, and the alignment has no effect.
    float place = StartOf(_direction, sizeOf(line));
    ForEachMember([&](RectTransform& member, std::size_t index) {
        // A child that joins while others are being placed has no entry in _wanted yet and gets
        // size 0.
        const float size = index < _wanted.size() ? sizeOf(_wanted[index]) : 0;
        member.PlaceByLayout(_direction, place, size);
        place += size + _spacing;
    });
}

void LineLayoutGroup::ArrangeAcross()
{
    const auto axis = Other(_direction);
    const float room = std::max(Room(axis), 0.f);
    ForEachMember([&](RectTransform& member, std::size_t) {
        float size = room;
        if (Has(member.OwnSize(), axis) || ContentSizeFitter::Fits(member, axis))
        {
            const auto wanted = Layout::SizesInGroup(member, axis);
            // A member's own size arrives as both minimum and preferred and is kept, even beyond
            // the room. A fitted one with minimum 50 and preferred 300 gets 200 in a room of 200,
            // but 50 in a room of 30.
            size = std::max(wanted.Min, std::min(wanted.Preferred, room));
        }
        member.PlaceByLayout(axis, StartOf(axis, size), size);
    });
}

void LineLayoutGroup::Describe(TypeBuilder<LineLayoutGroup>& type)
{
    type.Define<LayoutGroup>({FIELD(_spacing, .Json = "spacing")});
}

void HorizontalLayoutGroup::Describe(TypeBuilder<HorizontalLayoutGroup>& type)
{
    type.Define<LineLayoutGroup>({});
    type.AlsoCalled("Row");
}
void VerticalLayoutGroup::Describe(TypeBuilder<VerticalLayoutGroup>& type)
{
    type.Define<LineLayoutGroup>({});
    type.AlsoCalled("Column");
}

}
