/*
 * Binds the queue's status record and the join request to their JSON keys. The join body carries
 * the pings as a map under "servers", so the regions become keys in the JSON and not fields of
 * their own.
 */
#include "net/meta/protocol/matchmaking_api.h"

#include "engine/describe/type_builder.h"

namespace Api::Protocol::Message::HttpResponse::Models
{

void MatchmakingStatusData::Describe(Lib::Engine::TypeBuilder<MatchmakingStatusData>& type)
{
    type.Define({
        FIELD(Status, .Json = "status"),
        FIELD(Address, .Json = "addr"),
        FIELD(Uuid, .Json = "uuid"),
        FIELD(SquadCapacity, .Json = "squad_capacity"),
    });
}

}

namespace Api::Protocol::Message::HttpCalls
{

MatchmakingJoinRequest::MatchmakingJoinRequest(Lib::Engine::Map<std::string, float> serverPings)
    : ServerPings(std::move(serverPings))
{}

// Names HttpRequestBase as the base, so only what this request adds is listed.
void MatchmakingJoinRequest::Describe(Lib::Engine::TypeBuilder<MatchmakingJoinRequest>& type)
{
    type.Define<HttpRequestBase>({FIELD(ServerPings, .Json = "servers")});
}

}
