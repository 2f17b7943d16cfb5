#pragma once

#include "engine/animation/animator_controller.h"

#include <array>

namespace Lib::Engine
{

struct BlendShare
{
    const MotionPart* Part = nullptr; // none: an unused entry
    float Share = 0;
    float Pace = 1; // multiplies its speed
};

// The shares add up to 1. Along a line the two nearest parts have them; in a plane the part at (0, 0) and the two whose
// directions lie on either side. Beyond the outermost parts nothing changes but the pace.
std::array<BlendShare, 3> SharesOfBlend(const AnimatorMotion& blend, Vector2 at);

}
