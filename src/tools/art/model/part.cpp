#include "tools/art/model/part.h"

#include <algorithm>

namespace Lib::Art
{

static float SmoothMin(float a, float b, float reach)
{
    const float nearness = reach > 0 ? std::max(reach - std::abs(a - b), 0.0f) / reach : 0;
    return std::min(a, b) - nearness * nearness * reach / 4;
}

float Part::ShapesDistance(Vector3 point) const
{
    float distance = 1e9f;
    for (auto& shape : Shapes)
        if (shape.Role == ShapeRole::Keep)
            distance = -SmoothMin(-distance, -shape.Distance(point), Blend / 3);
        else if (shape.Role == ShapeRole::Cut)
            distance = -SmoothMin(-distance, shape.Distance(point), Blend / 3);
        else if (shape.Bounds.Distance(point) <= std::max(distance, 0.0f) + Blend)
            distance = SmoothMin(distance, shape.Distance(point), Blend);
    return distance;
}

}
