#pragma once

#include "battle/foundation/components/inventory_components.h"
#include "battle/foundation/model/character_profile.h"
#include "battle/foundation/model/equipment_data.h"
#include "config/ab/ab_testing_context.h"
#include "config/forward.h"
#include "engine/base/guid.h"
#include "engine/base/ordered_map.h"

#include <cstdint>
#include <string>
#include <vector>

namespace Api::Protocol::Message::HttpResponse::Models
{

struct PlayerData;

}

namespace Mechanic::Battle::Model
{

// What a battle knows of a human player before he enters it.
struct PlayerBattleParams
{
    std::int32_t LeaguePoints = 0;
    float Mmr = 0; // matchmaking rating
    std::int32_t TeamId = 0;
    Profile::Model::CharacterProfile Profile;
    Api::Protocol::Message::HttpResponse::Models::EquipmentData Equipment;
    std::string Flags; // the player's A/B flags, joined with commas

    static PlayerBattleParams FromPlayerData(const Api::Protocol::Message::HttpResponse::Models::PlayerData& player);
};

struct BotBattleParams
{
    std::vector<Impl::Shared::Component::Inventory::Card> Skills;
    std::int32_t TeamId = 0;
};

// Which battle a server plays: all that it must know before it builds the battle's world.
class IBattleParams
{
public:
    std::string Id; // names the server's world too
    App::Client::Shared::ABTesting::ABTestingContext FlagsProvider;
    Lib::Engine::Map<Lib::Engine::Guid, PlayerBattleParams> Players;
    Lib::Engine::Map<Lib::Engine::Guid, BotBattleParams> Bots; // added as they enter

    IBattleParams(std::string id, std::vector<std::string> flags);
    virtual ~IBattleParams() = default;

    // whether the battle can begin
    virtual bool IsValid() const = 0;

    // in seconds, for players who have chosen no start position
    virtual float TimeToAutoDeploy() const = 0;

    virtual const Impl::Shared::Configs::GameModeConfig& GetGameMode() const = 0;
    virtual const Impl::Shared::Configs::ScenarioConfig& GetScenario() const = 0;
    virtual const Impl::Shared::Configs::DeathZoneConfig& GetDeathZoneConfig() const = 0;

    // over the human players; 0 without any
    virtual std::int32_t GetAverageLeaguePoints() const = 0;
    virtual float GetAverageMmr() const = 0;

    // A player who is there already is replaced, in his place.
    virtual void AddPlayerData(const Lib::Engine::Guid& playerId,
                               const Api::Protocol::Message::HttpResponse::Models::PlayerData& player) = 0;

    // how many are to come
    virtual std::int32_t GetBotsAmount() const = 0;
    virtual std::int32_t GetSquadCapacity() const = 0;
};

}
