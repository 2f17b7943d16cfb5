/*
 * Holds the events that report who is present and what they are doing. One event carries a list of
 * ids, one carries the changes to such a list, and two update a single player. They share an empty
 * base so that they can be passed through one pointer type.
 */
#pragma once

// What the topic "presence:room" tells of other players.

#include "engine/base/guid.h"
#include "engine/describe/forward.h"
#include "net/meta/protocol/player_status.h"

#include <vector>

namespace Api::Protocol::Message::WebSocket
{

struct IPresenceEvent
{
    // Virtual, so an event can be deleted through the base and still release its lists.
    virtual ~IPresenceEvent() = default;
};

struct PresenceEvent final : IPresenceEvent
{
    std::vector<Lib::Engine::Guid> UserIds;

    static void Describe(Lib::Engine::TypeBuilder<PresenceEvent>& type);
};

struct PresenceDiffEvent final : IPresenceEvent
{
    PresenceEvent Joins;
    PresenceEvent Leaves;

    static void Describe(Lib::Engine::TypeBuilder<PresenceDiffEvent>& type);
};

struct MatchmakingStatusUpdateEvent final : IPresenceEvent
{
    Lib::Engine::Guid UserId;
    // Typed as PlayerStatus, so the texts of that enum apply, such as "in_battle". The default is
    // Offline, whose value is 0.
    Mechanic::Friends::Model::PlayerStatus Status{};

    static void Describe(Lib::Engine::TypeBuilder<MatchmakingStatusUpdateEvent>& type);
};

struct ParticipationStatusUpdateEvent final : IPresenceEvent
{
    Lib::Engine::Guid UserId;
    bool IsInSquad = false;

    static void Describe(Lib::Engine::TypeBuilder<ParticipationStatusUpdateEvent>& type);
};

}
