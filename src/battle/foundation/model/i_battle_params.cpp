#include "battle/foundation/model/i_battle_params.h"

#include "battle/foundation/model/player_data.h"

namespace Mechanic::Battle::Model
{

static std::string JoinedByCommas(const std::vector<std::string>& texts)
{
    std::string joined;
    for (auto& text : texts)
        joined += (joined.empty() ? "" : ",") + text;
    return joined;
}

PlayerBattleParams
PlayerBattleParams::FromPlayerData(const Api::Protocol::Message::HttpResponse::Models::PlayerData& player)
{
    return {
        .LeaguePoints = player.LeaguePoints,
        .Mmr = player.Mmr,
        .TeamId = player.TeamId,
        .Profile = player.MetaData.value_or(Profile::Model::CharacterProfile::Empty()),
        .Equipment = player.Equipment.value_or(Api::Protocol::Message::HttpResponse::Models::EquipmentData()),
        .Flags = JoinedByCommas(player.Flags),
    };
}

IBattleParams::IBattleParams(std::string id, std::vector<std::string> flags)
    : Id(std::move(id)),
      FlagsProvider(std::move(flags))
{}

}
