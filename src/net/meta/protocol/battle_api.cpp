#include "net/meta/protocol/battle_api.h"

#include "engine/describe/type_builder.h"

namespace Api::Protocol::Message::HttpCalls::RequestBody
{

void Describe(Lib::Engine::EnumBuilder<BattleFinishReason>& values)
{
    values.Define({VALUE(Normal, "normal"), VALUE(Shutdown, "shutdown")});
}

}

namespace Api::Protocol::Message::HttpResponse::Models
{

void Describe(Lib::Engine::EnumBuilder<BattleStatus>& values)
{
    values.Define({VALUE(Unknown), VALUE(Created, "created"), VALUE(Started, "started")});
}

void BattleData::Describe(Lib::Engine::TypeBuilder<BattleData>& type)
{
    type.Define({
        FIELD(Status, .Json = "status"),
        FIELD(Uuid, .Json = "uuid"),
        FIELD(Scenario, .Json = "scenario"),
        FIELD(Players, .Json = "players"),
        FIELD(Flags, .Json = "flags"),
    });
}

void PlayerFinishResult::Describe(Lib::Engine::TypeBuilder<PlayerFinishResult>& type)
{
    type.Define({
        FIELD(LootPoints, .Json = "lootpoints"),
        FIELD(BonusLootPoints, .Json = "bonus_lootpoints"),
        FIELD(LeaguePoints, .Json = "league_points"),
    });
}

}

namespace Api::Protocol::Message::HttpCalls
{

BattleStartRequest::BattleStartRequest(std::string battleId, std::int32_t botsCount)
    : BattleId(std::move(battleId)),
      BotsCount(botsCount)
{}

void BattleStartRequest::Describe(Lib::Engine::TypeBuilder<BattleStartRequest>& type)
{
    type.Define<HttpRequestBase>({FIELD(BotsCount, .Json = "bots_count")});
}

BattleGetRequest::BattleGetRequest(std::string battleId) : BattleId(std::move(battleId)) {}

BattlePlayerFinishRequest::BattlePlayerFinishRequest(
    std::string battleId, std::string playerUuid, std::uint32_t place,
    std::vector<Mechanic::Battle::Impl::Shared::Configs::BattlePassEventModel> events)
    : BattleId(std::move(battleId)),
      PlayerUuid(std::move(playerUuid)),
      Place(place),
      Events(std::move(events))
{}

void BattlePlayerFinishRequest::Describe(Lib::Engine::TypeBuilder<BattlePlayerFinishRequest>& type)
{
    type.Define<HttpRequestBase>({
        FIELD(PlayerUuid, .Json = "player_uuid"),
        FIELD(Place, .Json = "place"),
        FIELD(Rewards, .Json = "rewards"),
        FIELD(Events, .Json = "events"),
    });
}

BattleFinishRequest::BattleFinishRequest(std::string battleId, RequestBody::BattleFinishReason reason)
    : BattleId(std::move(battleId)),
      Reason(reason)
{}

void BattleFinishRequest::Describe(Lib::Engine::TypeBuilder<BattleFinishRequest>& type)
{
    type.Define<HttpRequestBase>({FIELD(Reason, .Json = "reason")});
}

}
