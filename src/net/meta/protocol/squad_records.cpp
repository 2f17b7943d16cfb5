/*
 * Gives the JSON names of the squad records. They nest: a session's description covers its
 * members, and each of those is read by SquadMemberSessionModel's own description.
 */
#include "net/meta/protocol/squad_records.h"

#include "engine/describe/type_builder.h"

namespace Api::Protocol::Message::HttpResponse::Models
{

void SquadMemberSessionModel::Describe(Lib::Engine::TypeBuilder<SquadMemberSessionModel>& type)
{
    // MetaData is "metadata", in one word, though the other names put an underscore between their
    // words.
    type.Define({
        FIELD(Uuid, .Json = "uuid"),
        FIELD(LeaguePoints, .Json = "league_points"),
        FIELD(MetaData, .Json = "metadata"),
        FIELD(StatusInSquad, .Json = "status_in_squad"),
        FIELD(Equipment, .Json = "equipment"),
        FIELD(PublicCode, .Json = "public_code"),
    });
}

void SquadSessionModel::Describe(Lib::Engine::TypeBuilder<SquadSessionModel>& type)
{
    type.Define({
        FIELD(SquadUuid, .Json = "squad_uuid"),
        FIELD(SquadStatus, .Json = "squad_status"),
        FIELD(Capacity, .Json = "capacity"),
        FIELD(Members, .Json = "members"),
    });
}

void SquadInviteCreationResponseModel::Describe(Lib::Engine::TypeBuilder<SquadInviteCreationResponseModel>& type)
{
    // Both names must stay apart: one GUID is the squad's, the other the invited player's.
    type.Define({
        FIELD(SquadUuid, .Json = "squad_uuid"),
        FIELD(ReceiverUuid, .Json = "receiver_uuid"),
    });
}

}
