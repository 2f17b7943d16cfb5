/*
 * Declares two families of calls for micro leagues. Without stages, a league is viewed, started
 * and rewarded; with stages, it is viewed and rewarded, and no start request is declared. Both
 * league records extend a base that tells whether there is a league at all, which should be read
 * before the rest. The requests are declared ahead because the responses name them as template
 * arguments, while the full requests need the responses.
 */
#pragma once

// Short leagues of a few rivals, without stages and with them.

#include "engine/base/date_time.h"
#include "net/meta/protocol/server_response_base.h"

#include <cstdint>
#include <string>
#include <vector>

namespace Api::Protocol::Message::HttpCalls
{

struct MicroLeagueRewardRequest;
struct MicroLeagueStartRequest;
struct MicroLeagueViewRequest;
struct MicroLeagueWithStagesRewardRequest;
struct MicroLeagueWithStagesViewRequest;

}

namespace Api::Protocol::Message::HttpResponse::Models
{

struct AMicroLeagueData
{
    // When false, the fields of the derived records may be just their defaults, so zero points or
    // an empty list say nothing by themselves.
    bool Exists = false; // whether the player is in one

    static void Describe(Lib::Engine::TypeBuilder<AMicroLeagueData>& type);
};

struct MicroLeagueData : AMicroLeagueData
{
    // Carries the points at the start and a seed, not a current score; the Competitor of a league
    // with stages carries the current points instead.
    struct Competitor
    {
        std::string Name;
        std::int32_t StartPoints = 0;
        // Of use together with IsBot; a real player is shown by Name.
        std::int32_t Seed = 0; // makes a bot's name
        bool IsBot = false;

        static void Describe(Lib::Engine::TypeBuilder<Competitor>& type);
    };

    Lib::Engine::DateTime StartTime;
    std::int32_t StartPoints = 0;
    // Says that the reward was already taken, the reverse of HasReward in the record with stages,
    // so the two flags cannot be swapped.
    bool IsRewardTaken = false;
    std::vector<Competitor> Competitors;

    static void Describe(Lib::Engine::TypeBuilder<MicroLeagueData>& type);
};

struct MicroLeagueDataWithStages : AMicroLeagueData
{
    struct Competitor
    {
        bool IsBot = false;
        std::string Name;
        std::int32_t CurrentPoints = 0;

        static void Describe(Lib::Engine::TypeBuilder<Competitor>& type);
    };

    // A named moment in the league, with its time; the list may be empty.
    struct Notification
    {
        std::string Name;
        Lib::Engine::DateTime Time;

        static void Describe(Lib::Engine::TypeBuilder<Notification>& type);
    };

    Lib::Engine::DateTime EndTimeUtc; // of the current stage
    std::int32_t CurrentPoints = 0;
    std::vector<Competitor> Competitors;
    std::string CurrentLeagueName;
    std::int32_t CurrentStage = 0;
    std::string CrateName;
    bool HasReward = false;
    // The Next pair stands beside CurrentLeagueName and CurrentStage, as a stage number needs its
    // league's name to be placed.
    std::string NextLeagueName;
    std::int32_t NextStage = 0;
    std::vector<Notification> Notifications;
    // Separate from EndTimeUtc: one times the next request, the other closes the stage.
    Lib::Engine::DateTime NextUpdateTimeUtc; // when to ask again

    static void Describe(Lib::Engine::TypeBuilder<MicroLeagueDataWithStages>& type);
};

struct MicroLeagueRewardResult
{
    // A full league record, so the caller can replace its old state without another view request.
    MicroLeagueData State;
    std::string CrateId;

    static void Describe(Lib::Engine::TypeBuilder<MicroLeagueRewardResult>& type);
};

}

namespace Api::Protocol::Message::HttpResponse
{

struct MicroLeagueViewResponse final
    : ServerResponseBaseWithResult<Models::MicroLeagueData, HttpCalls::MicroLeagueViewRequest>
{};

struct MicroLeagueStartResponse final
    : ServerResponseBaseWithResult<Models::MicroLeagueData, HttpCalls::MicroLeagueStartRequest>
{};

struct MicroLeagueRewardResponse final
    : ServerResponseBaseWithResult<Models::MicroLeagueRewardResult, HttpCalls::MicroLeagueRewardRequest>
{};

struct MicroLeagueWithStagesViewResponse final
    : ServerResponseBaseWithResult<Models::MicroLeagueDataWithStages, HttpCalls::MicroLeagueWithStagesViewRequest>
{};

// Returns the same record as the view response, so one handler can take the league's data from
// either call.
struct MicroLeagueWithStagesRewardResponse final
    : ServerResponseBaseWithResult<Models::MicroLeagueDataWithStages, HttpCalls::MicroLeagueWithStagesRewardRequest>
{};

}

namespace Api::Protocol::Message::HttpCalls
{

struct MicroLeagueViewRequest final : GetRequest<HttpResponse::MicroLeagueViewResponse>
{
    std::string RequestPath() const override { return "private/v1/micro_leagues/"; }
};

struct MicroLeagueStartRequest final : PostRequest<HttpResponse::MicroLeagueStartResponse>
{
    // The default constructor leaves 0 here, so set the count before sending.
    std::int32_t CompetitorsCount = 0;

    MicroLeagueStartRequest() = default;
    explicit MicroLeagueStartRequest(std::int32_t competitorsCount);

    std::string RequestPath() const override { return "private/v1/micro_leagues/create/"; }

    static void Describe(Lib::Engine::TypeBuilder<MicroLeagueStartRequest>& type);
};

struct MicroLeagueRewardRequest final : PostRequest<HttpResponse::MicroLeagueRewardResponse>
{
    std::string Crate;
    // Counted in hours; a league of two days is 48.
    std::int32_t DurationHours = 0;

    MicroLeagueRewardRequest() = default;
    MicroLeagueRewardRequest(std::string crate, std::int32_t durationHours);

    std::string RequestPath() const override { return "private/v2/micro_leagues/reward"; }

    static void Describe(Lib::Engine::TypeBuilder<MicroLeagueRewardRequest>& type);
};

struct MicroLeagueWithStagesViewRequest final : GetRequest<HttpResponse::MicroLeagueWithStagesViewResponse>
{
    std::string RequestPath() const override { return "private/v2/micro_leagues/"; }
};

// Sends no fields of its own, unlike MicroLeagueRewardRequest, which names a crate and a duration.
struct MicroLeagueWithStagesRewardRequest final : PostRequest<HttpResponse::MicroLeagueWithStagesRewardResponse>
{
    // The version is part of each path and differs between calls: the view of this family is at v2
    // and the reward at v3. Change them one by one.
    std::string RequestPath() const override { return "private/v3/micro_leagues/reward"; }
};

}
