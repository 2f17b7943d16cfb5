#pragma once

#include "engine/render/bounds.h"
#include "engine/scene/rect_transform.h"

namespace Lib::Engine::UI
{

struct RectTransformExtension
{
    // In pixels, as if it were not turned.
    static Rect GetScreenSpaceRect(const RectTransform& rect)
    {
        const auto size = rect.Size() * Vector2(rect.Scale());
        const auto corner = Vector2(rect.Position()) - size * rect.Pivot();
        return {corner.x, corner.y, size.x, size.y};
    }

    // around the source's corners, in the target's space
    static Bounds TransformBoundsTo(const RectTransform& source, const Transform& target)
    {
        auto corners = source.WorldCorners();
        for (auto& corner : corners)
            corner = target.PointToLocal(corner);
        return Bounds::Around(corners);
    }
};

}
