#include "battle/foundation/components/lifecycle_components.h"

#include "engine/base/numbers.h"

#include <algorithm>
#include <cmath>

namespace Mechanic::Battle::Impl::Shared::Component::Lifecycle
{

// An endless time, as a distance at speed 0 gives it, would keep its effect for ever.
static std::int32_t WholeFrames(float frames)
{
    return std::isfinite(frames) ? std::max(1, Lib::Engine::TruncTo<std::int32_t>(frames)) : 1;
}

DeactivationTimer::DeactivationTimer(float seconds, float fixedTimeStep)
    : DeactivationTimer(WholeFrames(seconds / fixedTimeStep))
{}

}
