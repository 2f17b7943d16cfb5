#pragma once

#include "battle/foundation/battle_types.h"

#include <cstdint>

namespace Mechanic::Battle::Impl::Shared::Component::Teams
{

// The side that an entity fights on.
struct TeamId
{
    std::int32_t Id;

    void Serialize(INetworkStream& stream) { stream.Process(Id); }
};

}
