#include "engine/tween/value_tween.h"

#include <cmath>
#include <numbers>

namespace Lib::Engine
{

ValueTween::ValueTween(Getter get, Setter set, const TweenNumbers& end, double seconds, TweenOptions options,
                       TweenPunchOptions punch)
    : TweenState(seconds),
      _get(std::move(get)),
      _set(std::move(set)),
      _change(end),
      _options(options),
      _punch(punch)
{}

void ValueTween::Begin()
{
    _start = _get();
    if (!IsRelative)
        for (std::size_t i = 0; i < _start.size(); ++i)
            _change[i] -= _start[i];
}

// Swings to both sides and dies down; the elasticity is the strength of the swings back.
static double PunchAt(double fraction, const TweenPunchOptions& punch)
{
    auto swing = (1 - fraction) * std::sin(2 * std::numbers::pi * punch.Vibrations * fraction);
    return swing < 0 ? swing * punch.Elasticity : swing;
}

void ValueTween::Apply(double fraction, bool /*isSilent*/)
{
    fraction = std::max(fraction, 0.0);
    auto part = _punch.Vibrations > 0 ? PunchAt(fraction, _punch) : Eased(fraction, Easing);
    auto isOneAxis = _options.Axis != TweenAxis::All;
    auto value = isOneAxis ? _get() : _start;
    for (std::size_t i = 0; i < value.size(); ++i)
    {
        if (isOneAxis && static_cast<int>(_options.Axis) != 2 << i)
            continue;
        value[i] = _start[i] + _change[i] * part;
        if (_options.Snapping)
            value[i] = std::nearbyint(value[i]);
    }
    _set(value);
}

}
