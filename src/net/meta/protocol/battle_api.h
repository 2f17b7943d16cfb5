#pragma once

// What a battle server reports of its battle.

#include "battle/foundation/model/player_data.h"
#include "config/meta/battle_pass_event_model.h"
#include "net/meta/protocol/server_response_base.h"

#include <cstdint>
#include <string>
#include <vector>

namespace Api::Protocol::Message::HttpCalls
{

struct BattlePlayerFinishRequest;

}

namespace Api::Protocol::Message::HttpCalls::RequestBody
{

// Whether the server goes on to another battle.
enum class BattleFinishReason : std::int32_t
{
    Normal = 1,
    Shutdown = 2,
};
void Describe(Lib::Engine::EnumBuilder<BattleFinishReason>& values);

}

namespace Api::Protocol::Message::HttpResponse::Models
{

enum class BattleStatus : std::int32_t
{
    Unknown = 0,
    Created = 1,
    Started = 2,
};
void Describe(Lib::Engine::EnumBuilder<BattleStatus>& values);

struct BattleData
{
    BattleStatus Status{};
    std::string Uuid;
    std::string Scenario;
    std::vector<PlayerData> Players;
    std::vector<std::string> Flags; // A/B flags

    static void Describe(Lib::Engine::TypeBuilder<BattleData>& type);
};

// What a player has earned.
struct PlayerFinishResult
{
    std::int32_t LootPoints = 0;
    std::int32_t BonusLootPoints = 0;
    std::int32_t LeaguePoints = 0;

    static void Describe(Lib::Engine::TypeBuilder<PlayerFinishResult>& type);
};

}

namespace Api::Protocol::Message::HttpResponse
{

struct BattleStartResponse final : ServerResponseBase
{};

struct BattleStartFailedResponse final : ServerResponseBase
{};

struct BattleGetResponse final : ServerResponseBaseWithResult<Models::BattleData>
{};

struct BattlePlayerFinishResponse final
    : ServerResponseBaseWithResult<Models::PlayerFinishResult, HttpCalls::BattlePlayerFinishRequest>
{};

struct BattlePlayerFinishFailedResponse final : ServerResponseBaseWithRequest<HttpCalls::BattlePlayerFinishRequest>
{};

struct BattleFinishResponse final : ServerResponseBase
{};

}

namespace Api::Protocol::Message::HttpCalls
{

struct BattleStartRequest final
    : PostRequest<HttpResponse::BattleStartResponse, HttpResponse::BattleStartFailedResponse>
{
    std::string BattleId;
    std::int32_t BotsCount = 0;

    BattleStartRequest() = default;
    BattleStartRequest(std::string battleId, std::int32_t botsCount);

    std::string RequestPath() const override { return "internal/v1/battle/" + PathParameter(BattleId) + "/start/"; }

    static void Describe(Lib::Engine::TypeBuilder<BattleStartRequest>& type);
};

struct BattleGetRequest final : GetRequest<HttpResponse::BattleGetResponse>
{
    std::string BattleId;

    BattleGetRequest() = default;
    explicit BattleGetRequest(std::string battleId);

    std::string RequestPath() const override { return "internal/v1/battle/" + PathParameter(BattleId); }
};

struct BattlePlayerFinishRequest final
    : PostRequest<HttpResponse::BattlePlayerFinishResponse, HttpResponse::BattlePlayerFinishFailedResponse>
{
    std::string BattleId;
    std::string PlayerUuid;
    std::uint32_t Place = 0;
    std::vector<std::string> Rewards; // always empty
    std::vector<Mechanic::Battle::Impl::Shared::Configs::BattlePassEventModel> Events;

    BattlePlayerFinishRequest() = default;
    BattlePlayerFinishRequest(std::string battleId, std::string playerUuid, std::uint32_t place,
                              std::vector<Mechanic::Battle::Impl::Shared::Configs::BattlePassEventModel> events);

    std::string RequestPath() const override
    {
        return "internal/v2/battle/" + PathParameter(BattleId) + "/player_finish/";
    }

    static void Describe(Lib::Engine::TypeBuilder<BattlePlayerFinishRequest>& type);
};

struct BattleFinishRequest final : PostRequest<HttpResponse::BattleFinishResponse>
{
    std::string BattleId;
    RequestBody::BattleFinishReason Reason{};

    BattleFinishRequest() = default;
    BattleFinishRequest(std::string battleId, RequestBody::BattleFinishReason reason);

    std::string RequestPath() const override { return "internal/v1/battle/" + PathParameter(BattleId) + "/finish/"; }

    static void Describe(Lib::Engine::TypeBuilder<BattleFinishRequest>& type);
};

}
