#pragma once

#include "engine/scene/transform.h"

namespace Lib::Engine
{

// Where the middle of the view meets the ground; the ground below the camera when it doesn't look down.
inline Vector3 GetGroundPointCameraLooksAt(const Transform& camera)
{
    auto position = camera.Position();
    auto forward = camera.Forward();
    if (forward.y >= -0.01f)
        return {position.x, 0, position.z};
    return position + forward * (-position.y / forward.y);
}

}
