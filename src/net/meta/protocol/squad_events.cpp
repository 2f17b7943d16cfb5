/*
 * Gives the JSON names of the squad events' members; the records inside them bring a Describe of
 * their own.
 */
#include "net/meta/protocol/squad_events.h"

#include "engine/describe/type_builder.h"

namespace Api::Protocol::Message::WebSocket
{

void SquadUpdateEvent::Describe(Lib::Engine::TypeBuilder<SquadUpdateEvent>& type)
{
    type.Define({FIELD(Squad, .Json = "squad")});
}

void SquadPlayerUpdateEvent::Describe(Lib::Engine::TypeBuilder<SquadPlayerUpdateEvent>& type)
{
    type.Define({
        FIELD(Uuid, .Json = "uuid"),
        FIELD(Equipment, .Json = "equipment"),
        FIELD(Metadata, .Json = "metadata"),
        FIELD(LeaguePoints, .Json = "league_points"),
        FIELD(LeagueMaxPoints, .Json = "league_max_points"),
    });
}

void BattleStartEvent::Describe(Lib::Engine::TypeBuilder<BattleStartEvent>& type)
{
    // Address is the odd one: "addr" in JSON, where the other names follow their members.
    type.Define({
        FIELD(Address, .Json = "addr"),
        FIELD(BattleUuid, .Json = "battle_uuid"),
        FIELD(SquadUuid, .Json = "squad_uuid"),
        FIELD(SquadCapacity, .Json = "squad_capacity"),
    });
}

// The list is empty on purpose: the event has no members, and its arrival is the whole message.
void MatchmakingExitEvent::Describe(Lib::Engine::TypeBuilder<MatchmakingExitEvent>& type) { type.Define({}); }

}
