#pragma once

#include "battle/foundation/battle_types.h"

#include <cstdint>

namespace Mechanic::Battle::Impl::Shared::Component::Snapshot
{

// every fighter that a human or a bot plays
struct TagPlayer
{
    void Serialize(INetworkStream&) {}
};

// A player's own fighter, in the snapshots sent to him only.
struct TagMainPlayer
{
    void Serialize(INetworkStream&) {}
};

struct TagBattleWin
{
    void Serialize(INetworkStream&) {}
};

// The last input frame of this player that the server has applied.
struct LastAcknowledgedFrameComponent
{
    std::int32_t Value;

    void Serialize(INetworkStream& stream) { stream.Process(Value); }
};

// Only this player and his team get to know the entity.
struct VisibleByComponent
{
    Entity Value;
};

// Only the enemies of this fighter get to know the entity.
struct VisibleToEnemiesOf
{
    Entity Value;
};

}
