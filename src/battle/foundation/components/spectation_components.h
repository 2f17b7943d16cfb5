#pragma once

#include "battle/foundation/battle_types.h"
#include "engine/describe/forward.h"

#include <cstdint>

namespace Mechanic::Battle::Impl::Shared::Component::PlayerPortal
{

struct PlayerPortal
{
    void Serialize(INetworkStream&) {}
};

}

namespace Mechanic::Battle::Impl::Shared::Component::Spectation
{

// Whom the player watches after his death.
struct Spectator
{
    std::uint32_t SpectatedIdentity;

    void Serialize(INetworkStream& stream) { stream.Process(SpectatedIdentity); }
};

// to the player before or after the one who is watched
enum class ScrollDirection : std::int32_t
{
    Backward = -1,
    Forward = 1,
};
void Describe(Lib::Engine::EnumBuilder<ScrollDirection>& values);

struct SpectatorScrollCommand
{
    ScrollDirection Direction;
};

}
