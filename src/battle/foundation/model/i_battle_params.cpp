/*
 * Turns what the meta server tells of a player into what a battle keeps of him, and stores the id
 * and flags that all battle parameters start with.
 */
#include "battle/foundation/model/i_battle_params.h"

#include "battle/foundation/model/player_data.h"

#include <fmt/ranges.h>

namespace Mechanic::Battle::Model
{

PlayerBattleParams
PlayerBattleParams::FromPlayerData(const Api::Protocol::Message::HttpResponse::Models::PlayerData& player)
{
    // A missing profile or equipment becomes an empty one, so readers need no check. The flags "a"
    // and "b" become "a,b".
    return {
        .LeaguePoints = player.LeaguePoints,
        .Mmr = player.Mmr,
        .TeamId = player.TeamId,
        .Profile = player.MetaData.value_or(Profile::Model::CharacterProfile::Empty()),
        .Equipment = player.Equipment.value_or(Api::Protocol::Message::HttpResponse::Models::EquipmentData()),
        .Flags = fmt::format("{}", fmt::join(player.Flags, ",")),
    };
}

IBattleParams::IBattleParams(std::string id, std::vector<std::string> flags)
    : Id(std::move(id)),
      FlagsProvider(std::move(flags))
{}

}
