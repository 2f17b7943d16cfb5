/*
 * Declares the three calls around the battle queue: join it, leave it and ask for the status.
 * Joining and leaving are answered with records that add no fields, so the place in the queue and
 * the battle server are learned from the status call. Each request also names a failure class of
 * its own, which is used in place of the generic one for error statuses other than 401.
 */
#pragma once

// The queue for a battle.

#include "engine/base/ordered_map.h"
#include "net/meta/protocol/matching_states.h"
#include "net/meta/protocol/server_response_base.h"

#include <cstdint>
#include <string>

namespace Api::Protocol::Message::HttpResponse::Models
{

struct MatchmakingStatusData
{
    // Value-initialised to 0, which matches no enumerator, so a status that was never filled in
    // differs from NotInQueue, which is 1.
    Mechanic::Matching::Model::MetaMatchingQueueState Status{};
    // Look at Status first: the address belongs to the Matched state.
    std::string Address; // the battle server's, once matched
    std::string Uuid;    // of the battle
    std::int32_t SquadCapacity = 0;

    static void Describe(Lib::Engine::TypeBuilder<MatchmakingStatusData>& type);
};

}

namespace Api::Protocol::Message::HttpResponse
{

// Adds no fields: the outcome shows in the class that the status code selected and in the status
// itself.
struct MatchmakingJoinResponse final : ServerResponseBase
{};

struct MatchmakingJoinFailedResponse final : ServerResponseBase
{};

struct MatchmakingLeaveResponse final : ServerResponseBase
{};

struct MatchmakingLeaveFailedResponse final : ServerResponseBase
{};

struct MatchmakingStatusResponse final : ServerResponseBaseWithResult<Models::MatchmakingStatusData>
{};

struct MatchmakingStatusFailedResponse final : ServerResponseBase
{};

}

namespace Api::Protocol::Message::HttpCalls
{

struct MatchmakingJoinRequest final
    : PostRequest<HttpResponse::MatchmakingJoinResponse, HttpResponse::MatchmakingJoinFailedResponse>
{
    // Keyed by region, so a region has one ping at most; an entry such as "eu" with 42.5 is sent
    // inside the "servers" object.
    Lib::Engine::Map<std::string, float> ServerPings; // the ping in milliseconds, by region

    MatchmakingJoinRequest() = default;
    explicit MatchmakingJoinRequest(Lib::Engine::Map<std::string, float> serverPings);

    std::string RequestPath() const override { return "private/v2/matchmaking/join"; }

    static void Describe(Lib::Engine::TypeBuilder<MatchmakingJoinRequest>& type);
};

struct MatchmakingLeaveRequest final
    : PostRequest<HttpResponse::MatchmakingLeaveResponse, HttpResponse::MatchmakingLeaveFailedResponse>
{
    std::string RequestPath() const override { return "private/v1/matchmaking/leave"; }
};

struct MatchmakingStatusRequest final
    : GetRequest<HttpResponse::MatchmakingStatusResponse, HttpResponse::MatchmakingStatusFailedResponse>
{
    std::string RequestPath() const override { return "private/v1/matchmaking/status"; }
};

}
