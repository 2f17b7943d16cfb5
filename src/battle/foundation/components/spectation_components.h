#pragma once

#include "battle/foundation/battle_types.h"

namespace Mechanic::Battle::Impl::Shared::Component::PlayerPortal
{

struct PlayerPortal
{
    void Serialize(INetworkStream&) {}
};

}

namespace Mechanic::Battle::Impl::Shared::Component::Spectation
{

struct Spectator
{
    void Serialize(INetworkStream&) {}
};

struct SpectatorScrollCommand
{};

}
