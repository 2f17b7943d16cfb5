#pragma once

#include "battle/foundation/battle_types.h"

#include <cstdint>

namespace Mechanic::Battle::Impl::Shared::Component
{

// An entity with its identity, for whoever must still name it after its end.
struct Subject
{
    ECS::Entity Entity;
    // the identity's value
    std::uint32_t Id;
};

}
