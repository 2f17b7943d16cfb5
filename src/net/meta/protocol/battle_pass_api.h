#pragma once

// The season's pass with its tasks and rewards.

#include "engine/base/date_time.h"
#include "net/meta/protocol/meta_loot.h"
#include "net/meta/protocol/server_response_base.h"

#include <cstdint>
#include <string>
#include <vector>

namespace Api::Protocol::Message::HttpCalls
{

struct BattlePassReceiveRewardRequest;
struct BattlePassViewRequest;

}

namespace Api::Protocol::Message::HttpResponse::Models
{

struct BattlePassViewResult
{
    struct TaskData
    {
        bool IsClaimed = false;
        std::int32_t Current = 0;
        std::int32_t Goal = 0;
        Lib::Engine::DateTimeOffset ExpiredAt;
        std::string TaskMetaUid;
        std::string SlotMetaUid;
        std::int32_t TaskIndex = 0; // within its slot

        static void Describe(Lib::Engine::TypeBuilder<TaskData>& type);
    };

    std::int32_t Points = 0;
    bool IsPremiumEnabled = false;
    std::vector<std::string> Rewards; // those received
    std::string SeasonId;
    std::vector<TaskData> Tasks;
    std::vector<MetaLoot> PreviousSeasonLoot;

    static void Describe(Lib::Engine::TypeBuilder<BattlePassViewResult>& type);
};

}

namespace Api::Protocol::Message::HttpResponse
{

// Also answers a BattlePassClaimTaskRequest, which only the untyped Request can tell.
struct BattlePassViewResponse final
    : ServerResponseBaseWithResult<Models::BattlePassViewResult, HttpCalls::BattlePassViewRequest>
{
    using TaskData = ResultData::TaskData;
};

struct BattlePassReceiveRewardResponse final
    : ServerResponseBaseWithResult<std::vector<Models::MetaLoot>, HttpCalls::BattlePassReceiveRewardRequest>
{};

}

namespace Api::Protocol::Message::HttpCalls
{

struct BattlePassViewRequest final : GetRequest<HttpResponse::BattlePassViewResponse>
{
    std::string RequestPath() const override { return "/private/v1/battle_pass/"; }
};

struct BattlePassClaimTaskRequest final : PostRequest<HttpResponse::BattlePassViewResponse>
{
    std::string Slot;

    BattlePassClaimTaskRequest() = default;
    explicit BattlePassClaimTaskRequest(std::string slot);

    std::string RequestPath() const override { return "/private/v1/battle_pass/claim_task/"; }

    static void Describe(Lib::Engine::TypeBuilder<BattlePassClaimTaskRequest>& type);
};

struct BattlePassReceiveRewardRequest final : PostRequest<HttpResponse::BattlePassReceiveRewardResponse>
{
    std::string Stage;

    BattlePassReceiveRewardRequest() = default;
    explicit BattlePassReceiveRewardRequest(std::string stage);

    std::string RequestPath() const override { return "/private/v1/battle_pass/claim_reward/"; }

    static void Describe(Lib::Engine::TypeBuilder<BattlePassReceiveRewardRequest>& type);
};

}
