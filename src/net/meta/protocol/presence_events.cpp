/*
 * Binds the presence events to their JSON keys. An account's id goes by "account" in the single
 * updates and by "uuids" in the lists, though the members are called UserId and UserIds.
 */
#include "net/meta/protocol/presence_events.h"

#include "engine/describe/type_builder.h"

namespace Api::Protocol::Message::WebSocket
{

void PresenceEvent::Describe(Lib::Engine::TypeBuilder<PresenceEvent>& type)
{
    type.Define({FIELD(UserIds, .Json = "uuids")});
}

void PresenceDiffEvent::Describe(Lib::Engine::TypeBuilder<PresenceDiffEvent>& type)
{
    // Each side is a PresenceEvent, so the ids sit one level deeper, as in {"joins": {"uuids":
    // [...]}, "leaves": {"uuids": [...]}}.
    type.Define({
        FIELD(Joins, .Json = "joins"),
        FIELD(Leaves, .Json = "leaves"),
    });
}

void MatchmakingStatusUpdateEvent::Describe(Lib::Engine::TypeBuilder<MatchmakingStatusUpdateEvent>& type)
{
    type.Define({
        FIELD(UserId, .Json = "account"),
        FIELD(Status, .Json = "matchmaking_status"),
    });
}

void ParticipationStatusUpdateEvent::Describe(Lib::Engine::TypeBuilder<ParticipationStatusUpdateEvent>& type)
{
    type.Define({
        FIELD(UserId, .Json = "account"),
        FIELD(IsInSquad, .Json = "is_in_squad"),
    });
}

}
