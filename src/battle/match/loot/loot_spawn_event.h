/*
 * Describes the flight of one drop for the clients, with value comparison and a Serialize that
 * fixes the order of the fields in the stream.
 */
#pragma once

#include "battle/foundation/battle_types.h"
#include "config/forward.h"

#include <cstdint>

namespace Mechanic::Battle::Events::Payload
{

// Loot starts to fly. Clients show the flight, then the loot itself arrives as an entity.
struct LootSpawnEvent
{
    ResourceId<Battle::Impl::Shared::Configs::LootConfig> _lootConfigId;
    Vector2 _startPosition;
    Vector2 _endPosition;
    std::uint16_t _level;
    // seconds before the flight
    float _delay;

    ResourceId<Battle::Impl::Shared::Configs::LootConfig> LootConfigId() const { return _lootConfigId; }
    Vector2 StartPosition() const { return _startPosition; }
    Vector2 EndPosition() const { return _endPosition; }
    std::uint16_t Level() const { return _level; }
    float Delay() const { return _delay; }

    // Compares member by member, so delays that differ by a rounding error make two events
    // unequal.
    bool operator==(const LootSpawnEvent&) const = default;

    void Serialize(INetworkStream& stream)
    {
        _lootConfigId.Serialize(stream);
        // The coordinates go start x, start y, end x, end y, all with the same cast. Both ends of
        // the connection depend on this order.
        for (float* coordinate : {&_startPosition.x, &_startPosition.y, &_endPosition.x, &_endPosition.y})
            stream.Process(*coordinate, CastType::Int, 100);
        stream.Process(_level);
        stream.Process(_delay);
    }
};

}
