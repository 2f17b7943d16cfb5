#include "client/presentation/actors/predicted_blows.h"

#include <algorithm>

namespace Mechanic::Battle::Impl::Client
{

bool PredictedBlows::Predict(int animation, double now)
{
    if (SkipsWindUp(animation, now))
        return false;
    _released = animation;
    _releasedUntil = now + LONGEST_WAIT;
    std::erase_if(_awaited, [&](auto& blow) { return blow.Until <= now; });
    _awaited.push_back({animation, _releasedUntil});
    return true;
}

bool PredictedBlows::Confirm(int animation, double now)
{
    const auto blow =
        std::ranges::find_if(_awaited, [&](auto& known) { return known.Animation == animation && now < known.Until; });
    if (blow == _awaited.end())
        return false;
    if (blow + 1 == _awaited.end())
        _releasedUntil = std::min(_releasedUntil, now + AFTER_CONFIRMATION);
    _awaited.erase(blow);
    return true;
}

}
