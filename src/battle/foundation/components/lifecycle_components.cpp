#include "battle/foundation/components/lifecycle_components.h"

#include "engine/base/numbers.h"

#include <algorithm>

namespace Mechanic::Battle::Impl::Shared::Component::Lifecycle
{

DeactivationTimer::DeactivationTimer(float seconds, float fixedTimeStep)
    : DeactivationTimer(std::max(1, Lib::Engine::TruncTo<std::int32_t>(seconds / fixedTimeStep)))
{}

}
