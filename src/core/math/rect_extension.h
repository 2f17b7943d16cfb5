#pragma once

#include "engine/base/rect.h"
#include "engine/base/vectors.h"

#include <functional>

namespace Lib::Engine
{

class Transform;

}

namespace Lib::Engine::Mathematics
{

struct RectExtension
{
    // How far `inner` must move to lie inside `outer` again. An axis on which it is too large is brought back at
    // its upper end.
    static Vector2 ComputePenetration(const Rect& inner, const Rect& outer);
};

struct RectTransformExtension
{
    // The place on the screen of an interface element, whose own rectangle is `rect`. A canvas that is drawn by a
    // camera needs that camera's way from points of the world to points of the screen.
    static Rect RectTransformToScreenSpace(const Transform& transform, const Rect& rect,
                                           const std::function<Vector3(Vector3 point)>& cameraToScreen = {});
};

}
