#pragma once

#include "battle/foundation/battle_types.h"

#include <cstdint>

// An event is an entity that lives for one tick. It carries what happened and these.
namespace Mechanic::Battle::Events
{

struct EventComponent
{
    void Serialize(INetworkStream&) {}
};

// where it happened: who is far away doesn't hear of it
struct EventPosition
{
    Vector2 Position;

    void Serialize(INetworkStream& stream)
    {
        stream.Process(Position.x, CastType::Int, 100);
        stream.Process(Position.y, CastType::Int, 100);
    }
};

// Whom it is about. Without a position nobody else hears of it.
struct EventSubject
{
    ECS::Entity Entity;
};

}

namespace Mechanic::Battle::Events::Impl::Server
{

// How an event travels.
enum class EventClientImportance : std::uint8_t
{
    // within snapshots, which may get lost
    NotImportant = 0,
    // in a packet of its own that is sent again in the following ticks
    Important = 1,
    // surely and in order
    Reliable = 2,
};

struct EventImportance
{
    static constexpr int IMPORTANT_EVENT_RESEND_COUNT = 5;

    EventClientImportance Importance;
};

}
