#pragma once

#include "engine/base/function_ref.h"
#include "engine/scene/scene_behaviour.h"
#include "engine/ui/layout/layout.h"
#include "engine/ui/layout/rect_alignment.h"

#include <span>
#include <vector>

namespace Lib::Engine
{

// The free space between the edges of a rectangle and what lies in it, in units.
struct LayoutPadding
{
    int Left = 0;
    int Top = 0;
    int Right = 0;
    int Bottom = 0;

    // at the left or the top; on both sides together
    float Before(RectAxis axis) const { return static_cast<float>(axis == RectAxis::Horizontal ? Left : Top); }
    float Sum(RectAxis axis) const
    {
        return static_cast<float>(axis == RectAxis::Horizontal ? Left + Right : Top + Bottom);
    }

    bool operator==(const LayoutPadding&) const = default;

    static void Describe(TypeBuilder<LayoutPadding>& type);
};

// Places the children of its node. A subclass says what they need (Measure) and puts them there (Arrange).
class LayoutGroup : public SceneBehaviour, public ILayoutElement, public ILayoutController, public IRectListener
{
public:
    const LayoutPadding& Padding() const { return _padding; }
    void SetPadding(const LayoutPadding& padding) { Change(_padding, padding); }

    RectAlignment Alignment() const { return _alignment; }

    // The group that places this rectangle; none when it is left alone.
    static LayoutGroup* Of(const RectTransform& child);

    static void Describe(TypeBuilder<LayoutGroup>& type);

protected:
    // The children that are active and don't ignore the layout, in order. Holds until the next call.
    std::span<RectTransform* const> Members();

    // Calls each with its index. Safe for placing them, although who hears of a new size may change the children.
    void ForEachMember(FunctionRef<void(RectTransform& member, std::size_t index)> call);

    // its size without the padding
    float Room(RectAxis axis) const;

    // From the left or top edge to something of this size, by padding and alignment.
    float StartOf(RectAxis axis, float size) const;

    template <class T>
    void Change(T& member, const T& value)
    {
        if (std::exchange(member, value) != value)
            MarkLayout();
    }

    void OnEnabled() override { MarkLayout(); }
    void OnDisabled() override { MarkLayout(); }

private:
    void OnChildrenChanged(RectAxes axes) override;
    void MarkLayout() { Layout::Mark(*this); }

    LayoutPadding _padding;
    RectAlignment _alignment = RectAlignment::UpperLeft;
    std::vector<RectTransform*> _members;
};

}
