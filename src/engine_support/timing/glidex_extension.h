#pragma once

#include "engine/scene/transform.h"
#include "engine/tween/sequence.h"

namespace Lib::Engine
{

struct GlidexExtension
{
    // Moves to a place in the world in `numJumps` arcs, at least one, that rise by `jumpPower` along one axis. Without
    // an axis they rise upwards.
    static Sequence DOJump(Transform& target, const Vector3& endValue, float jumpPower, int numJumps, float duration,
                           TweenAxis jumpAxis = TweenAxis::Y, bool snapping = false);

private:
    static Tween CreateRegularTween(Transform& target, const Vector3& endValue, TweenAxis axisConstraint,
                                    float duration, bool snapping);
};

}
