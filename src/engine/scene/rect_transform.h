#pragma once

#include "engine/scene/transform.h"

namespace Lib::Engine
{

// The rectangle of an interface element inside its parent's rectangle. Put among a node's components it
// takes the transform's place. This is the data only: the layout of canvases turns it into positions.
class RectTransform : public Transform
{
public:
    // The corner points that the rectangle hangs on, as parts (0 to 1) of the parent's size.
    const Vector2& AnchorMin() const { return _anchorMin; }
    const Vector2& AnchorMax() const { return _anchorMax; }

    // from the anchors to the pivot
    const Vector2& AnchoredPosition() const { return _anchoredPosition; }

    // the own size, less the distance between the anchors
    const Vector2& SizeDelta() const { return _sizeDelta; }

    // the point that is placed and turned about, as parts of the own size
    const Vector2& Pivot() const { return _pivot; }

    void SetAnchorMin(const Vector2& anchor) { Set(_anchorMin, anchor); }
    void SetAnchorMax(const Vector2& anchor) { Set(_anchorMax, anchor); }
    void SetAnchoredPosition(const Vector2& position) { Set(_anchoredPosition, position); }
    void SetSizeDelta(const Vector2& size) { Set(_sizeDelta, size); }
    void SetPivot(const Vector2& pivot) { Set(_pivot, pivot); }

    static void Describe(TypeBuilder<RectTransform>& type);

private:
    void Set(Vector2& member, const Vector2& value)
    {
        member = value;
        Moved();
    }

    Vector2 _anchorMin{0.5f, 0.5f};
    Vector2 _anchorMax{0.5f, 0.5f};
    Vector2 _anchoredPosition{0, 0};
    Vector2 _sizeDelta{100, 100};
    Vector2 _pivot{0.5f, 0.5f};
};

}
