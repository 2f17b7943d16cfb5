/*
 * Declares the requests for league standings, league rewards and the class leaderboard, with the
 * records their answers are decoded into. Each request names its response class as a template
 * argument, and each response names its request in turn, so the requests are declared ahead, then
 * come the result models, the responses and finally the full requests. Keep that order, or the
 * templates meet names that are not declared yet.
 */
#pragma once

// The leagues of the classes, and the leaderboards.

#include "battle/foundation/model/character_profile.h"
#include "battle/foundation/model/equipment_data.h"
#include "config/meta/store_product_type.h"
#include "net/meta/protocol/server_response_base.h"

#include <cstdint>
#include <optional>
#include <string>
#include <vector>

namespace Api::Protocol::Message::HttpCalls
{

struct LeaderboardInfoRequest;
struct LeagueInfoRequest;
struct LeagueRewardRequest;

}

namespace Api::Protocol::Message::HttpResponse::Models
{

// Where the player stands with one class.
struct LeagueInfoResult
{
    std::int32_t MaxPoints = 0;
    // A stage listed here has had its reward claimed; LeagueRewardRequest::StageId names the stage
    // to claim.
    std::vector<std::string> RewardsReceived; // ids of stages
    std::int32_t Points = 0;
    std::string PlayerClass;

    static void Describe(Lib::Engine::TypeBuilder<LeagueInfoResult>& type);
};

// The result for a reward that is counted: the JSON key "reward" is an amount.
struct LeagueRewardResult
{
    std::int32_t RewardAmount = 0;
    Mechanic::Store::Model::StoreProductType RewardType{};

    static void Describe(Lib::Engine::TypeBuilder<LeagueRewardResult>& type);
};

// The result for a crate: the same key "reward" holds the crate's id, so it needs a string member
// and a class of its own.
struct LeagueCrateRewardResult
{
    std::string CrateMetaUid;
    Mechanic::Store::Model::StoreProductType RewardType{};

    static void Describe(Lib::Engine::TypeBuilder<LeagueCrateRewardResult>& type);
};

struct LeaderboardUser
{
    // Equipment and Profile are optional, so an entry can stand with its place and points alone.
    std::optional<EquipmentData> Equipment;
    std::optional<Mechanic::Profile::Model::CharacterProfile> Profile;
    std::int32_t Place = 0;
    std::int32_t Points = 0;
    std::string Uuid;

    static void Describe(Lib::Engine::TypeBuilder<LeaderboardUser>& type);
};

struct LeaderboardInfoResult
{
    using User = LeaderboardUser;

    std::vector<User> Users; // the best first
    // Kept apart from Users, and optional, so that having no entry differs from an entry with zero
    // points.
    std::optional<User> CurrentUser;

    static void Describe(Lib::Engine::TypeBuilder<LeaderboardInfoResult>& type);
};

}

namespace Api::Protocol::Message::HttpResponse
{

struct LeagueInfoResponse final
    : ServerResponseBaseWithResult<std::vector<Models::LeagueInfoResult>, HttpCalls::LeagueInfoRequest>
{};

struct LeagueRewardResponse final
    : ServerResponseBaseWithResult<Models::LeagueRewardResult, HttpCalls::LeagueRewardRequest>
{};

// Not named in the request's template arguments; LeagueRewardRequest::ResponseType returns it when
// the product is a crate.
struct LeagueCrateRewardResponse final
    : ServerResponseBaseWithResult<Models::LeagueCrateRewardResult, HttpCalls::LeagueRewardRequest>
{};

struct LeagueRewardErrorResponse final
    : ServerResponseBaseWithResult<Models::LeagueCrateRewardResult, HttpCalls::LeagueRewardRequest>
{};

struct LeaderboardInfoResponse final
    : ServerResponseBaseWithResult<Models::LeaderboardInfoResult, HttpCalls::LeaderboardInfoRequest>
{};

}

namespace Api::Protocol::Message::HttpCalls
{

struct LeagueInfoRequest final : GetRequest<HttpResponse::LeagueInfoResponse>
{
    std::string RequestPath() const override { return "private/v2/league/"; }
};

struct LeagueRewardRequest final
    : PostRequest<HttpResponse::LeagueRewardResponse, HttpResponse::LeagueRewardErrorResponse>
{
    std::string StageId;
    std::string Class;
    // Must be set before the answer is decoded, since ResponseType reads it. The default
    // constructor leaves it at the zero value, so code that fills the fields by hand has to set
    // this one too.
    Mechanic::Store::Model::StoreProductType ProductType{}; // of the reward, not sent

    LeagueRewardRequest() = default;
    LeagueRewardRequest(std::string stageId, std::string playerClass,
                        Mechanic::Store::Model::StoreProductType productType);

    std::string RequestPath() const override { return "private/v1/league/receive_reward/"; }
    // a crate is answered with a LeagueCrateRewardResponse
    const Lib::Engine::ClassInfo& ResponseType() const override;

    static void Describe(Lib::Engine::TypeBuilder<LeagueRewardRequest>& type);
};

struct LeaderboardInfoRequest final : GetRequest<HttpResponse::LeaderboardInfoResponse>
{
    std::string ClassName;

    LeaderboardInfoRequest() = default;
    explicit LeaderboardInfoRequest(std::string className);

    // The class travels in the query part of the path, passed through PathParameter, and not as a
    // described field.
    std::string RequestPath() const override { return "private/v2/league/top_100/?class=" + PathParameter(ClassName); }
};

}
