#pragma once

#include "engine/describe/forward.h"

// How lists move, along one axis: in units and seconds.

namespace Lib::Engine
{

// What happens at a list's ends.
enum class MovementType
{
    Unrestricted,
    Elastic,
    Clamped
};

void Describe(EnumBuilder<MovementType>& values);

// How far a list follows a finger that is so far beyond its end. Never as far as the view is long.
float RubberDelta(float overStretch, float viewSize);

// the other way round
float OverStretchOf(float rubberDelta, float viewSize);

// One step of a spring that doesn't swing. From how far something lies beside its target to how far it does then.
float SpringBack(float distance, float& velocity, float smoothTime, float seconds);

// What is left of a velocity; `rate` is the part that is left after a second. Below 1 it is 0.
float SlowedDown(float velocity, float rate, float seconds);

// The velocity of a list that a finger has moved so far in this frame.
float DragVelocity(float velocity, float moved, float seconds);

}
