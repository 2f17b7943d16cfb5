#pragma once

#include "battle/foundation/model/character_profile.h"
#include "battle/foundation/model/equipment_data.h"

#include <cstdint>
#include <optional>
#include <string>
#include <vector>

namespace Api::Protocol::Message::HttpResponse::Models
{

struct PlayerSquadData
{
    std::string Uuid;
    std::int32_t Capacity = 0;

    static void Describe(Lib::Engine::TypeBuilder<PlayerSquadData>& type);
};

// A player of a battle, as the meta server assigns him to it.
struct PlayerData
{
    std::string Id;
    std::string Uuid; // of the account
    std::optional<PlayerSquadData> Squad;
    std::string IsAlive;
    bool IsDeveloper = false;
    std::int32_t LeaguePoints = 0;
    float Mmr = 0;
    std::int32_t TeamId = 0;
    std::optional<Mechanic::Profile::Model::CharacterProfile> MetaData;
    std::optional<EquipmentData> Equipment;
    std::vector<std::string> Flags; // the player's A/B flags

    static void Describe(Lib::Engine::TypeBuilder<PlayerData>& type);
};

}
