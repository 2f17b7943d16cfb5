/*
 * Two components without data, which tell something only by being present, so Serialize writes
 * nothing.
 */
#pragma once

#include "battle/foundation/battle_types.h"

namespace Mechanic::Battle::Impl::Shared::Component::Casting
{

struct SpoilerComponent
{
    void Serialize(INetworkStream&) {}
};

struct ReferenceToSpoilerComponent
{
    void Serialize(INetworkStream&) {}
};

}
