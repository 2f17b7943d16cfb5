/*
 * Blends numbers, vectors, rotations and colours towards a target. Each Lerp gets its share of the
 * way from PartOfWay, which depends on rate and frame time alone, and applies it through Between.
 */
#include "core/math/smooth_lerp.h"

#include <glm/gtc/quaternion.hpp>

#include <cmath>

namespace Lib::Engine::Mathematics
{

namespace
{

// from 0 to 1
float PartOfWay(float r, float dt)
{
    constexpr float fps = SmoothLerp::EMULATED_FPS;
    // What remains after one sixtieth is 1 - r / fps, raised here to the number of sixtieths in
    // dt. With r = 30, one sixtieth covers 0.5 and two cover 0.75, the same as two single steps.
    float part = 1 - std::exp(std::log(1 - r / fps) * fps * dt);
    // a jump in no time isn't a number
    return part > 0 ? std::fmin(part, 1.0f) : 0;
}

template <class T>
T Between(const T& current, const T& target, float part)
{
    return current + (target - current) * part;
}

}

float SmoothLerp::Lerp(float current, float target, float r, float dt)
{
    return Between(current, target, PartOfWay(r, dt));
}

Vector2 SmoothLerp::Lerp(Vector2 current, Vector2 target, float r, float dt)
{
    return Between(current, target, PartOfWay(r, dt));
}

Vector3 SmoothLerp::Lerp(Vector3 current, Vector3 target, float r, float dt)
{
    return Between(current, target, PartOfWay(r, dt));
}

Quaternion SmoothLerp::Lerp(Quaternion current, Quaternion target, float r, float dt)
{
    // both signs are the same rotation; this one is nearer
    auto nearer = glm::dot(current, target) < 0 ? -target : target;
    // A straight blend of two unit quaternions is shorter than 1, so it must be brought back to
    // unit length to stay a rotation.
    return glm::normalize(Between(current, nearer, PartOfWay(r, dt)));
}

Color SmoothLerp::Lerp(const Color& current, const Color& target, float r, float dt)
{
    float part = PartOfWay(r, dt);
    return {Between(current.R, target.R, part), Between(current.G, target.G, part), Between(current.B, target.B, part),
            Between(current.A, target.A, part)};
}

}
