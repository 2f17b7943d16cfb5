#pragma once

#include "battle/foundation/battle_types.h"

#include <cstdint>

namespace Mechanic::Battle::Impl::Shared::Component::RefCounting
{

// Its entity lives as long as a SmartReference points at it. Counted anew in every tick.
struct ReferenceCounter
{
    std::int16_t RefCount;
};

struct SmartReference
{
    Entity Value;
};

}
