/*
 * Works out a rectangle's position and size from its anchors and its parent, and tells listeners
 * when a size changed. Setters store their values and call Refresh, which first places the
 * rectangle and those below it, then reports the sizes that differ. The two passes are apart so
 * that a listener finds the whole subtree current. TellGroup goes the other way, up to the parent,
 * when a size of the rectangle's own has changed.
 */
#include "engine/scene/rect_transform.h"

#include "engine/base/error.h"
#include "engine/base/rect_math.h"
#include "engine/describe/type_builder.h"
#include "engine/scene/behaviour_calls.h"

#include <limits>

namespace Lib::Engine
{

// NaN is no news after NaN: two listeners could otherwise tell each other without end.
static RectAxes Difference(const Vector2& a, const Vector2& b)
{
    auto axes = RectAxes::None;
    for (auto axis : EachAxis)
        if (Along(a, axis) != Along(b, axis) && !(std::isnan(Along(a, axis)) && std::isnan(Along(b, axis))))
            axes = axes | Only(axis);
    return axes;
}

RectTransform* FindRect(const SceneNode& node) { return AsRect(node.GetTransform()); }

RectTransform& RectOf(const Component& component)
{
    if (auto* rect = FindRect(component.Node()))
        return *rect;
    throw InvalidOperationError(component.Text() + " needs a RectTransform on its node.");
}

RectTransform* RectTransform::ParentRect() const
{
    auto* parent = Node().Parent().Get();
    return parent ? FindRect(*parent) : nullptr;
}

void RectTransform::SetAnchors(const Vector2& min, const Vector2& max)
{
    _anchorMin = min;
    _anchorMax = max;
    Refresh();
}

void RectTransform::SetAnchoredPosition(const Vector2& position)
{
    _anchoredPosition = position;
    Refresh();
}

void RectTransform::SetPivot(const Vector2& pivot)
{
    _pivot = pivot;
    Refresh();
}

void RectTransform::SetSizeDelta(const Vector2& delta)
{
    const auto changed = Difference(std::exchange(_sizeDelta, delta), delta);
    if (changed == RectAxes::None)
        return;
    // Marked before anyone is told, so that listeners already see the size as the rectangle's own.
    _ownSize = _ownSize | changed;
    Refresh();
    TellGroup(changed);
}

// In a parent 400 wide with anchors at 0.25 and 0.75 the span is 200, so a size of 300 is stored
// as a delta of 100.
void RectTransform::SetSize(RectAxis axis, float size)
{
    auto delta = _sizeDelta;
    Along(delta, axis) = size - Along(AnchorSpan(), axis);
    SetSizeDelta(delta);
    // SetSizeDelta marks nothing when the delta stays the same, yet the size must count as own. If
    // it did mark the axis, this changes nothing and tells nobody again.
    SetOwnSize(_ownSize | Only(axis));
}

void RectTransform::FillParent()
{
    // Set directly, since SetSizeDelta would make the size the rectangle's own. SetAnchors then
    // refreshes for all of these members.
    _anchoredPosition = _sizeDelta = {0, 0};
    SetAnchors({0, 0}, {1, 1});
    SetOwnSize(RectAxes::None);
}

void RectTransform::SetOwnSize(RectAxes axes)
{
    const auto before = std::exchange(_ownSize, axes);
    for (auto axis : EachAxis)
        if (Has(before, axis) != Has(axes, axis))
            TellGroup(Only(axis));
}

void RectTransform::SetIgnoresLayout(bool ignoresLayout)
{
    // Not by way of TellGroup, which is silent for a rectangle that ignores layout and would
    // swallow the news that it now does.
    if (std::exchange(_ignoresLayout, ignoresLayout) != ignoresLayout)
        TellChildrenChanged(Node().Parent().Get());
}

// Leaves out TellGroup, so that a layout group does not hear of its own work as a child's change.
void RectTransform::SetSizeByLayout(RectAxis axis, float size)
{
    Along(_sizeDelta, axis) = size - Along(AnchorSpan(), axis);
    Refresh();
}

void RectTransform::PlaceByLayout(RectAxis axis, float inset, float size)
{
    const bool hangsLeft = axis == RectAxis::Horizontal;
    Along(_anchorMin, axis) = Along(_anchorMax, axis) = hangsLeft ? 0 : 1;
    Along(_sizeDelta, axis) = size;
    // With inset 10, size 100 and pivot 0.5 the pivot lands 60 right of the left edge, or 60 below
    // the top edge, hence the minus. Both anchors are equal, so the delta is the size itself.
    Along(_anchoredPosition, axis) = hangsLeft ? inset + size * _pivot.x : -inset - size * (1 - _pivot.y);
    Refresh();
}

std::array<Vector3, 4> RectTransform::WorldCorners() const
{
    const auto [x, y, width, height] = LocalRect();
    return {PointToWorld({x, y, 0}), PointToWorld({x, y + height, 0}), PointToWorld({x + width, y + height, 0}),
            PointToWorld({x + width, y, 0})};
}

Rect RectTransform::WorldRect() const { return RectAround(LocalRect(), ToWorld()); }

// Solves for the steps along the rectangle's right and up that lead to the point, as ratios of
// areas. With right (2, 0), up (0, 1) and a way of (4, 3) the answer is (2, 3).
Vector2 RectTransform::PointInRect(const Vector2& worldPoint) const
{
    auto& toWorld = ToWorld();
    const Vector2 right(toWorld[0]), up(toWorld[1]);
    const auto way = worldPoint - Vector2(toWorld[3]);
    const float area = SignedArea(right, up);
    if (area == 0)
        return Vector2(std::numeric_limits<float>::quiet_NaN());
    return Vector2(SignedArea(way, up), SignedArea(right, way)) / area;
}

// Zero for anchors that coincide and without a parent rectangle; the size is then just the size
// delta.
Vector2 RectTransform::AnchorSpan() const
{
    auto* parent = ParentRect();
    return parent ? parent->_size * (_anchorMax - _anchorMin) : Vector2(0, 0);
}

Vector2 RectTransform::AnchorPoint() const
{
    auto* parent = ParentRect();
    const auto share = _anchorMin + (_anchorMax - _anchorMin) * _pivot;
    // Measured from the parent's pivot, where its space has its origin. With a parent 400 wide,
    // its pivot at 0.5 and both anchors at 0, x is -200.
    return parent ? parent->_size * (share - parent->_pivot) : Vector2(0, 0);
}

// The reverse of Place: with the anchor point at -200, a local x of -150 gives an anchored x of
// 50.
void RectTransform::FollowLocalPosition()
{
    if (!_isPlacing)
        _anchoredPosition = Vector2(LocalPosition()) - AnchorPoint();
}

// The size is not among the described members, so it is worked out after loading. The group hears
// only of axes where it changed and is the rectangle's own.
void RectTransform::TakeWrittenMembers()
{
    const auto before = _size;
    Refresh();
    TellGroup(Difference(before, _size) & _ownSize);
}

void RectTransform::Refresh()
{
    Place();
    TellResized();
}

void RectTransform::Place()
{
    const Vector3 position(AnchorPoint() + _anchoredPosition, LocalPosition().z);
    if (position != LocalPosition())
    {
        // the way back would round the anchored position
        _isPlacing = true;
        SetLocalPosition(position);
        _isPlacing = false;
    }

    const auto size = AnchorSpan() + _sizeDelta;
    const auto resized = Difference(std::exchange(_size, size), size);
    // Collected rather than replaced, so that placing several times before TellResized loses no
    // axis.
    _untold = _untold | resized;
    // Children depend on this size and pivot but not on the position, so a mere move ends here.
    // The exchange stands first because the pivot must be noted even when the size changed.
    if (std::exchange(_placedPivot, _pivot) == _pivot && resized == RectAxes::None)
        return;
    for (auto& child : Node().Children())
        if (auto* rect = FindRect(*child))
            rect->Place();
}

void RectTransform::TellResized()
{
    // Emptied before the calls: a listener that sets the size again then records and reports a
    // change of its own.
    const auto axes = std::exchange(_untold, RectAxes::None);
    if (axes == RectAxes::None)
        return;
    CallBehaviours<IRectListener>(Node(), [&](IRectListener& listener) { listener.OnResized(axes); });

    // by index: a listener may change the children
    auto& children = Node().Children();
    for (std::size_t i = 0; i < children.size(); ++i)
        if (auto* rect = FindRect(*children[i]))
            rect->TellResized();
}

void RectTransform::TellGroup(RectAxes axes)
{
    if (axes != RectAxes::None && !_ignoresLayout && Node().IsActive())
        TellChildrenChanged(Node().Parent().Get(), axes);
}

// The parent may be null, as for a root; then nobody is told.
void RectTransform::TellChildrenChanged(SceneNode* parent, RectAxes axes)
{
    if (parent && FindRect(*parent))
        CallBehaviours<IRectListener>(*parent, [&](IRectListener& listener) { listener.OnChildrenChanged(axes); });
}

void Describe(EnumBuilder<RectAxis>& values) { values.Define({VALUE(Horizontal), VALUE(Vertical)}); }

void Describe(EnumBuilder<RectAxes>& values)
{
    values.Define({VALUE(None), VALUE(Horizontal), VALUE(Vertical), VALUE(Both)});
}

void RectTransform::Describe(TypeBuilder<RectTransform>& type)
{
    type.Define<Transform>({
        FIELD(_anchorMin),
        FIELD(_anchorMax),
        FIELD(_anchoredPosition),
        FIELD(_sizeDelta),
        FIELD(_pivot),
        FIELD(_ownSize),
        FIELD(_ignoresLayout),
    });
    type.AfterLoad<&RectTransform::TakeWrittenMembers>();
}

}
