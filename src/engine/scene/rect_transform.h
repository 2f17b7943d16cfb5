#pragma once

#include "engine/base/rect.h"
#include "engine/scene/rect_axes.h"
#include "engine/scene/transform.h"

#include <array>
#include <typeinfo>

namespace Lib::Engine
{

// Components that are on hear of changes inside the call that makes them.
class IRectListener
{
public:
    // The node's own size is another one. All rectangles below it are current by then.
    virtual void OnResized(RectAxes /*axes*/) {}

    // A child came, went, was switched or changed its rank (both axes), or got a size of its own. The
    // change is still under way: take note of it, and change no nodes.
    virtual void OnChildrenChanged(RectAxes /*axes*/) {}

protected:
    ~IRectListener() = default;
};

// The rectangle of an interface element inside its parent's rectangle. Put among a node's components it takes the
// transform's place. y points up.
//
// Size, corners and position are right directly after any setter, also on inactive nodes and outside a canvas. Setting
// a position changes the anchored position; setting pivot or anchors keeps that, so the rectangle moves.
class RectTransform final : public Transform
{
public:
    // The corner points that the rectangle hangs on, as parts (0 to 1) of the parent's size.
    const Vector2& AnchorMin() const { return _anchorMin; }
    const Vector2& AnchorMax() const { return _anchorMax; }

    // To the pivot, from the point that divides the anchors as the pivot divides the rectangle.
    const Vector2& AnchoredPosition() const { return _anchoredPosition; }

    // the own size, less the distance between the anchors
    const Vector2& SizeDelta() const { return _sizeDelta; }

    // the point that is placed and turned about, as parts of the own size
    const Vector2& Pivot() const { return _pivot; }

    void SetAnchorMin(const Vector2& anchor) { SetAnchors(anchor, _anchorMax); }
    void SetAnchorMax(const Vector2& anchor) { SetAnchors(_anchorMin, anchor); }
    void SetAnchors(const Vector2& min, const Vector2& max);
    void SetAnchoredPosition(const Vector2& position);
    void SetPivot(const Vector2& pivot);

    // On an axis where it changes, the size is the rectangle's own from now on.
    void SetSizeDelta(const Vector2& delta);

    const Vector2& Size() const { return _size; }

    // Whatever the anchors are. The size is the rectangle's own from now on.
    void SetSize(RectAxis axis, float size);

    // Covers the parent, with no size of its own.
    void FillParent();

    // with the pivot at (0, 0)
    Rect LocalRect() const { return {-_pivot.x * _size.x, -_pivot.y * _size.y, _size.x, _size.y}; }

    // bottom left, top left, top right, bottom right
    std::array<Vector3, 4> WorldCorners() const;

    // Around the corners; below a canvas that is in pixels of the screen.
    Rect WorldRect() const;

    // Where a point of the world lies in LocalRect(). Depth is ignored. NaN when the rectangle is seen from its edge.
    Vector2 PointInRect(const Vector2& worldPoint) const;

    // none for a root, and below a plain transform
    RectTransform* ParentRect() const;

    // A layout group keeps such a size; on other axes it decides.
    RectAxes OwnSize() const { return _ownSize; }
    void SetOwnSize(RectAxes axes);

    // A layout group leaves such a child alone.
    bool IgnoresLayout() const { return _ignoresLayout; }
    void SetIgnoresLayout(bool ignoresLayout);

    // For layouts: these make no size the rectangle's own. The second hangs it on the parent's left or top edge.
    void SetSizeByLayout(RectAxis axis, float size);
    void PlaceByLayout(RectAxis axis, float inset, float size);

    // For the layout's passes: what is to be arranged anew.
    RectAxes LayoutMarks = RectAxes::None;

    // For nodes: tells the listeners of a parent that has a rectangle.
    static void TellChildrenChanged(SceneNode* parent, RectAxes axes = RectAxes::Both);

    static void Describe(TypeBuilder<RectTransform>& type);

private:
    friend class SceneNode;
    friend class Transform;

    Vector2 AnchorSpan() const;
    Vector2 AnchorPoint() const; // in the parent's space
    void FollowLocalPosition();
    void TakeWrittenMembers();

    void Refresh();
    void Place();
    void TellResized();
    void TellGroup(RectAxes axes);

    Vector2 _anchorMin{0.5f, 0.5f};
    Vector2 _anchorMax{0.5f, 0.5f};
    Vector2 _anchoredPosition{0, 0};
    Vector2 _sizeDelta{100, 100};
    Vector2 _pivot{0.5f, 0.5f};
    RectAxes _ownSize = RectAxes::None;
    bool _ignoresLayout = false;

    Vector2 _size{100, 100};
    Vector2 _placedPivot{-1, -1}; // with which the children were placed
    RectAxes _untold = RectAxes::None;
    bool _isPlacing = false;
};

// None for a plain transform. Every move of every node asks this, so it is no dynamic_cast.
inline RectTransform* AsRect(Transform& transform)
{
    return &typeid(transform) == &typeid(RectTransform) ? static_cast<RectTransform*>(&transform) : nullptr;
}

// none for a node with a plain transform
RectTransform* FindRect(const SceneNode& node);

// Of the component's node; without one it is an InvalidOperationError.
RectTransform& RectOf(const Component& component);

}
