/*
 * Finds the two keys around a time by binary search and blends their values and slopes with the
 * cubic Hermite polynomials.
 */
#include "engine/base/curve.h"

#include <algorithm>
#include <cmath>

namespace Lib::Engine
{

float Curve::Evaluate(float time) const
{
    if (Keys.empty())
        return 0;
    // This is the first key strictly later than the time, so a time equal to a key's starts the
    // next stretch, and length stays above zero even where keys share a time.
    auto next = std::ranges::upper_bound(Keys, time, {}, &CurveKey::Time);
    if (next == Keys.begin())
        return next->Value;
    auto& from = next[-1];
    if (next == Keys.end())
        return from.Value;

    const float length = next->Time - from.Time;
    if (std::isinf(from.SlopeOut) || std::isinf(next->SlopeIn))
        return from.Value;

    const float t = (time - from.Time) / length;
    const float t2 = t * t;
    const float t3 = t2 * t;
    return (2 * t3 - 3 * t2 + 1) * from.Value + (t3 - 2 * t2 + t) * length * from.SlopeOut +
           (3 * t2 - 2 * t3) * next->Value + (t3 - t2) * length * next->SlopeIn;
}

}
