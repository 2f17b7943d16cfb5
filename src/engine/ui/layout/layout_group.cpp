/*
 * Gives layout groups their common ground: which children take part, how much room the padding
 * leaves and where aligned content begins. Of leads from a child to its group, which is how a mark
 * finds its way up; Members serves measuring and ForEachMember serves placing, both with the same
 * test for membership.
 */
#include "engine/ui/layout/layout_group.h"

#include "engine/assets/value_reader.h"
#include "engine/describe/type_builder.h"
#include "engine/ui/canvas/enabled_parts.h"

namespace Lib::Engine
{

static bool IsMember(const RectTransform& child) { return child.Node().IsActive() && !child.IgnoresLayout(); }

LayoutGroup* LayoutGroup::Of(const RectTransform& child)
{
    auto* parent = child.ParentRect();
    // An inactive child or one that ignores the layout has no group, so its changes mark nothing
    // above it.
    return parent && IsMember(child) ? FindEnabled<LayoutGroup>(parent->Node()) : nullptr;
}

std::span<RectTransform* const> LayoutGroup::Members()
{
    _members.clear();
    for (auto& child : Node().Children())
        if (auto* rect = FindRect(*child); rect && IsMember(*rect))
            _members.push_back(rect);
    return _members;
}

void LayoutGroup::ForEachMember(FunctionRef<void(RectTransform& member, std::size_t index)> call)
{
    // The child count is read anew at each step, and the index counts members only, so it fits the
    // order of Members() as long as the children stay the same.
    std::size_t index = 0;
    for (int i = 0; i < Node().ChildCount(); ++i)
        if (auto* rect = FindRect(Node().Child(i)); rect && IsMember(*rect))
            call(*rect, index++);
}

float LayoutGroup::Room(RectAxis axis) const { return Along(RectOf(*this).Size(), axis) - _padding.Sum(axis); }

float LayoutGroup::StartOf(RectAxis axis, float size) const
{
    // With padding 10 on both sides of a width of 220, something 50 wide and centred begins at 10
    // + (200 - 50) * 0.5 = 85. Content larger than the room makes the difference negative and
    // sticks out.
    return _padding.Before(axis) + (Room(axis) - size) * ShareBefore(_alignment, axis);
}

void LayoutGroup::OnChildrenChanged(RectAxes axes) { Layout::Mark(*this, axes); }

void Describe(EnumBuilder<RectAlignment>& values)
{
    values.Define({VALUE(UpperLeft), VALUE(UpperCenter), VALUE(UpperRight), VALUE(MiddleLeft), VALUE(MiddleCenter),
                   VALUE(MiddleRight), VALUE(LowerLeft), VALUE(LowerCenter), VALUE(LowerRight)});
}

void LayoutPadding::Describe(TypeBuilder<LayoutPadding>& type)
{
    type.Define({
        FIELD(Left, .Json = "left"),
        FIELD(Top, .Json = "top"),
        FIELD(Right, .Json = "right"),
        FIELD(Bottom, .Json = "bottom"),
    });
    ValueReader::AllowListForm(*TypePointer<LayoutPadding>);
}

void LayoutGroup::Describe(TypeBuilder<LayoutGroup>& type)
{
    type.Define<SceneBehaviour>({
        FIELD(_padding, .Json = "padding"),
        FIELD(_alignment, .Json = "align"),
    });
    type.Needs<RectTransform>();
    type.OnePerNode();
    type.AfterLoad<&LayoutGroup::MarkLayout>();
}

}
