#pragma once

#include "battle/foundation/battle_types.h"

namespace Mechanic::Battle::Impl::Shared::Component::Casting
{

struct CastingComponent
{
    void Serialize(INetworkStream&) {}
};

struct RefreshUltimateCooldownComponent
{};

}

namespace Mechanic::Battle::Impl::Shared::Component::Collider
{

struct InterruptProjectileData
{};

}
