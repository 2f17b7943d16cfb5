#include "engine/tween/ease.h"

#include "engine/describe/type_builder.h"

#include <cmath>
#include <numbers>

namespace Lib::Engine
{

// Of each family only this half is written down, the others mirror it.
static double EaseIn(double t, Ease family)
{
    switch (family)
    {
    case Ease::InSine:
        return 1 - std::cos(t * std::numbers::pi / 2);
    case Ease::InQuad:
        return t * t;
    case Ease::InCubic:
        return t * t * t;
    case Ease::InQuart:
        return t * t * t * t;
    case Ease::InQuint:
        return t * t * t * t * t;
    case Ease::InExpo:
        return t == 0 ? 0 : std::exp2(10 * (t - 1));
    case Ease::InCirc:
        return 1 - std::sqrt(1 - t * t);
    default:
        return t;
    }
}

double Eased(double fraction, Ease ease)
{
    // Behind Linear each family has its three forms in this order.
    enum Form
    {
        In,
        Out,
        InOut
    };
    if (ease == Ease::Linear || fraction <= 0 || fraction >= 1)
        return std::clamp(fraction, 0.0, 1.0);
    auto form = (static_cast<int>(ease) - 1) % 3;
    auto family = static_cast<Ease>(static_cast<int>(ease) - form);
    if (form == In)
        return EaseIn(fraction, family);
    if (form == Out)
        return 1 - EaseIn(1 - fraction, family);
    return fraction < 0.5 ? EaseIn(2 * fraction, family) / 2 : 1 - EaseIn(2 - 2 * fraction, family) / 2;
}

void Describe(EnumBuilder<Ease>& values)
{
    values.Define({
        VALUE(Linear),     VALUE(InSine),  VALUE(OutSine),  VALUE(InOutSine),  VALUE(InQuad),  VALUE(OutQuad),
        VALUE(InOutQuad),  VALUE(InCubic), VALUE(OutCubic), VALUE(InOutCubic), VALUE(InQuart), VALUE(OutQuart),
        VALUE(InOutQuart), VALUE(InQuint), VALUE(OutQuint), VALUE(InOutQuint), VALUE(InExpo),  VALUE(OutExpo),
        VALUE(InOutExpo),  VALUE(InCirc),  VALUE(OutCirc),  VALUE(InOutCirc),
    });
}

}
