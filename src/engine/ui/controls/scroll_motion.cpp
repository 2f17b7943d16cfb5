#include "engine/ui/controls/scroll_motion.h"

#include "engine/describe/type_builder.h"

#include <algorithm>
#include <cmath>

namespace Lib::Engine
{

static constexpr float Stiffness = 0.55f;

float RubberDelta(float overStretch, float viewSize)
{
    if (viewSize <= 0)
        return 0;
    return std::copysign((1 - 1 / (std::abs(overStretch) * Stiffness / viewSize + 1)) * viewSize, overStretch);
}

float OverStretchOf(float rubberDelta, float viewSize)
{
    if (viewSize <= 0)
        return 0;
    const float part = std::min(std::abs(rubberDelta) / viewSize, 0.99f);
    return std::copysign(part / (1 - part) * viewSize / Stiffness, rubberDelta);
}

float SpringBack(float distance, float& velocity, float smoothTime, float seconds)
{
    const float omega = 2 / std::max(smoothTime, 0.0001f);
    const float x = omega * seconds;
    const float decay = 1 / (1 + x + 0.48f * x * x + 0.235f * x * x * x);
    const float way = (velocity + omega * distance) * seconds;
    velocity = (velocity - omega * way) * decay;

    const float left = (distance + way) * decay;
    if ((left > 0) == (distance > 0))
        return left;
    velocity = 0;
    return 0;
}

float SlowedDown(float velocity, float rate, float seconds)
{
    velocity *= std::pow(rate, seconds);
    return std::abs(velocity) < 1 ? 0 : velocity;
}

float DragVelocity(float velocity, float moved, float seconds)
{
    return seconds > 0 ? std::lerp(velocity, moved / seconds, std::min(seconds * 10, 1.0f)) : velocity;
}

void Describe(EnumBuilder<MovementType>& values)
{
    values.Define({VALUE(Unrestricted), VALUE(Elastic), VALUE(Clamped)});
}

}
