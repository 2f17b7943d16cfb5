#pragma once

// Friends, and requests for friendship.

#include "battle/foundation/model/character_profile.h"
#include "engine/base/guid.h"
#include "net/meta/protocol/player_status.h"
#include "net/meta/protocol/server_response_base.h"

#include <cstdint>
#include <optional>
#include <string>
#include <vector>

namespace Api::Protocol::Message::HttpResponse::Models
{

// Another player, as the lists of friends show him.
struct FriendData
{
    std::string LastOnlineAt;
    std::int32_t LeaguePoints = 0;
    std::optional<Mechanic::Profile::Model::CharacterProfile> MetaData;
    Mechanic::Friends::Model::PlayerStatus Status{};
    bool InSquad = false;
    Mechanic::Friends::Model::SquadStatus StatusInSquad{};
    Lib::Engine::Guid Uuid;
    std::string ConfigMetaId; // of his class
    std::string PublicCode;

    // The one to show: a member of a squad is in a group, unless he is away or fighting.
    Mechanic::Friends::Model::PlayerStatus EnsuredStatus() const;

    static void Describe(Lib::Engine::TypeBuilder<FriendData>& type);
};

struct FriendInfo
{
    std::string RequestId; // of the friendship or the request for it
    Models::FriendData FriendData;

    static void Describe(Lib::Engine::TypeBuilder<FriendInfo>& type);
};

struct FriendsInfoResult
{
    std::vector<FriendInfo> FriendsData;

    static void Describe(Lib::Engine::TypeBuilder<FriendsInfoResult>& type);
};

struct PossibleFriendsInfoResult
{
    std::vector<FriendData> PossibleFriendsData;

    static void Describe(Lib::Engine::TypeBuilder<PossibleFriendsInfoResult>& type);
};

struct OfferFriendshipResult
{
    Lib::Engine::Guid FriendRequestUuid;
    Lib::Engine::Guid ReceiverUuid;

    static void Describe(Lib::Engine::TypeBuilder<OfferFriendshipResult>& type);
};

}

namespace Api::Protocol::Message::HttpResponse
{

struct FriendsInfoResponse final : ServerResponseBaseWithResult<Models::FriendsInfoResult>
{};

struct FriendsIncomingRequestsResponse final : ServerResponseBaseWithResult<Models::FriendsInfoResult>
{};

struct PossibleFriendsResponse final : ServerResponseBaseWithResult<Models::PossibleFriendsInfoResult>
{};

struct OfferFriendshipResponse final : ServerResponseBaseWithResult<Models::OfferFriendshipResult>
{};

struct OfferFriendshipErrorResponse final : ServerResponseBase
{};

struct AcceptFriendRequestResponse final : ServerResponseBase
{};

struct AcceptFriendRequestErrorResponse final : ServerResponseBase
{};

struct RejectFriendRequestResponse final : ServerResponseBase
{};

struct RemoveFriendResponse final : ServerResponseBase
{};

}

namespace Api::Protocol::Message::HttpCalls
{

struct FriendsInfoRequest final : GetRequest<HttpResponse::FriendsInfoResponse>
{
    std::string RequestPath() const override { return "private/v1/friends/"; }
};

struct FriendsIncomingRequests final : GetRequest<HttpResponse::FriendsIncomingRequestsResponse>
{
    std::string RequestPath() const override { return "private/v1/friends/incoming_requests/"; }
};

struct PossibleFriendsInfoRequest final : GetRequest<HttpResponse::PossibleFriendsResponse>
{
    std::string RequestPath() const override { return "private/v1/friends/possible"; }
};

struct OfferFriendshipRequest final
    : PostRequest<HttpResponse::OfferFriendshipResponse, HttpResponse::OfferFriendshipErrorResponse>
{
    std::string PublicCode;

    OfferFriendshipRequest() = default;
    explicit OfferFriendshipRequest(std::string publicCode);

    std::string RequestPath() const override { return "private/v1/friends/"; }

    static void Describe(Lib::Engine::TypeBuilder<OfferFriendshipRequest>& type);
};

struct AcceptFriendRequest final
    : PostRequest<HttpResponse::AcceptFriendRequestResponse, HttpResponse::AcceptFriendRequestErrorResponse>
{
    std::string RequestId;

    AcceptFriendRequest() = default;
    explicit AcceptFriendRequest(std::string requestId);

    std::string RequestPath() const override { return "private/v1/friends/" + PathParameter(RequestId) + "/accept"; }
};

struct RejectFriendRequest final : PostRequest<HttpResponse::RejectFriendRequestResponse>
{
    std::string RequestId;

    RejectFriendRequest() = default;
    explicit RejectFriendRequest(std::string requestId);

    std::string RequestPath() const override { return "private/v1/friends/" + PathParameter(RequestId) + "/reject"; }
};

struct RemoveFriendRequest final : PostRequest<HttpResponse::RemoveFriendResponse>
{
    std::string RequestId;

    RemoveFriendRequest() = default;
    explicit RemoveFriendRequest(std::string requestId);

    std::string RequestPath() const override { return "private/v1/friends/" + PathParameter(RequestId) + "/delete"; }
};

}
