#pragma once

#include "engine/base/color.h"
#include "engine/base/vectors.h"

namespace Lib::Engine::Mathematics
{

// Moves towards a target by the same part of the way in equal times, whatever the frame rate: r sixtieths of it in
// each sixtieth of a second. 0 never moves, 60 jumps.
struct SmoothLerp
{
    static constexpr float EMULATED_FPS = 60;

    static float Lerp(float current, float target, float r, float dt);
    static Vector2 Lerp(Vector2 current, Vector2 target, float r, float dt);
    static Vector3 Lerp(Vector3 current, Vector3 target, float r, float dt);
    static Quaternion Lerp(Quaternion current, Quaternion target, float r, float dt);
    static Color Lerp(const Color& current, const Color& target, float r, float dt);
};

}
