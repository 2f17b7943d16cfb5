#pragma once

#include "engine/scene/rect_transform.h"

// Sizes and places that follow from content.
//
// - Whoever changes something marks it. Once a frame each marked root gets one pass: widths are asked (children first)
//   and set (parents first), then heights likewise.
// - Marks are per axis. They rise only through parents whose size follows their content, and where no group or fitter
//   is concerned they cost nothing.
// - What is marked during a pass is laid out in the same frame, in up to 4 rounds; then one error names the node.
// - Components count while they are enabled on an active node, also before their OnEnabled.

namespace Lib::Engine
{

// What something wants on one axis, in units.
struct LayoutSizes
{
    static constexpr float NotSet = -1;

    float Min = NotSet;
    float Preferred = NotSet;
    float Flexible = NotSet; // its share of spare room
};

// Of several on a node the highest priority wins, then the largest value. One whose answer changes calls Layout::Mark.
class ILayoutElement
{
public:
    // Heights are asked when the width is set.
    virtual LayoutSizes Measure(RectAxis axis) = 0;
    virtual int LayoutPriority() const { return 0; }

protected:
    ~ILayoutElement() = default;
};

// Sets sizes or places in a pass, through the rectangles' "ByLayout" setters.
class ILayoutController
{
public:
    virtual void Arrange(RectAxis axis) = 0;

    // Those that size their own node run before those that place its children.
    virtual bool ArrangesItself() const { return false; }

protected:
    ~ILayoutController() = default;
};

enum class LayoutPhase
{
    Before,
    During, // after the passes; what it marks is laid out before the next phase
    After
};

class ILayoutListener
{
public:
    virtual void OnLayout(LayoutPhase phase) = 0;

protected:
    ~ILayoutListener() = default;
};

namespace Layout
{

// What the component's node wants, or how it arranges its children, has changed. Does nothing on a node that is off.
void Mark(const Component& component, RectAxes axes = RectAxes::Both);

// For controllers whose node was resized: it is arranged anew, and nothing above it.
void MarkInside(const Component& component, RectAxes axes);

// The listener is told the three phases of the next update, once.
void Register(Ref<ILayoutListener> listener);

// Lays out the rectangle and all below it inside the call, marked or not, also outside a canvas.
void RebuildNow(RectTransform& rect);

// Brings all canvases up to date, and all else that is marked. Inside a rebuild it does nothing.
void Update();

bool IsRebuilding();

// What the node's elements want together, at once. All three are set, and the preferred size is at least the minimum.
LayoutSizes SizesOf(const RectTransform& rect, RectAxis axis);

// The same as its group sees it: a size of its own is kept.
LayoutSizes SizesInGroup(const RectTransform& rect, RectAxis axis);

}

}
