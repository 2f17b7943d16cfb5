/*
 * Maps a battle's player and his squad to the JSON keys the meta server uses. Fields can be
 * renamed freely, but a key must change together with the server.
 */
#include "battle/foundation/model/player_data.h"

#include "engine/describe/type_builder.h"

namespace Api::Protocol::Message::HttpResponse::Models
{

void PlayerSquadData::Describe(Lib::Engine::TypeBuilder<PlayerSquadData>& type)
{
    type.Define({
        FIELD(Uuid, .Json = "uuid"),
        FIELD(Capacity, .Json = "capacity"),
    });
}

void PlayerData::Describe(Lib::Engine::TypeBuilder<PlayerData>& type)
{
    // The key can't always be derived from the field: IsDeveloper is "is_dev". Profile and
    // equipment are optional in PlayerData, and PlayerBattleParams fills in empty ones.
    type.Define({
        FIELD(Id, .Json = "id"),
        FIELD(Uuid, .Json = "uuid"),
        FIELD(Squad, .Json = "squad"),
        FIELD(IsAlive, .Json = "is_alive"),
        FIELD(IsDeveloper, .Json = "is_dev"),
        FIELD(LeaguePoints, .Json = "league_points"),
        FIELD(Mmr, .Json = "mmr"),
        FIELD(TeamId, .Json = "team_id"),
        FIELD(MetaData, .Json = "metadata"),
        FIELD(Equipment, .Json = "equipment"),
        FIELD(Flags, .Json = "flags"),
    });
}

}
