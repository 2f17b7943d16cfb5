#pragma once

#include "engine/render/bounds.h"
#include "engine/render/light.h"

#include <optional>

namespace Lib::Engine
{

class Camera;

// How the sun looks at what a camera sees between the heights -1 and 6.
//
// While the camera glides on its level, the map keeps its size and moves in whole texels. So edges don't crawl.
struct ShadowView
{
    LightShadows Mode;
    int MapSize;
    Vector3 Direction; // of the light
    Matrix4 View;
    Matrix4 Projection;
    Frustum Room;

    // None when light or pipeline want no shadow map, or the camera sees nothing of those heights.
    static std::optional<ShadowView> For(const Camera& camera);

    // From the world to the map's coordinates and the depth to compare with.
    Matrix4 ToMap() const;

    // Whether something there, also outside the view, may throw its shadow into it.
    bool Matters(const Bounds& caster, const Frustum& view) const;
};

}
