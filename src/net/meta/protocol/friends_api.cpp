#include "net/meta/protocol/friends_api.h"

#include "engine/describe/type_builder.h"

namespace Api::Protocol::Message::HttpResponse::Models
{

void FriendData::Describe(Lib::Engine::TypeBuilder<FriendData>& type)
{
    type.Define({
        FIELD(LastOnlineAt, .Json = "last_online_at"),
        FIELD(LeaguePoints, .Json = "league_points"),
        FIELD(MetaData, .Json = "metadata"),
        FIELD(Status, .Json = "status"),
        FIELD(InSquad, .Json = "in_squad"),
        FIELD(StatusInSquad, .Json = "status_in_squad"),
        FIELD(Uuid, .Json = "uuid"),
        FIELD(ConfigMetaId, .Json = "class"),
        FIELD(PublicCode, .Json = "public_code"),
    });
}

Mechanic::Friends::Model::PlayerStatus FriendData::EnsuredStatus() const
{
    using enum Mechanic::Friends::Model::PlayerStatus;
    return !InSquad || Status == Offline || Status == InBattle ? Status : InGroup;
}

void FriendInfo::Describe(Lib::Engine::TypeBuilder<FriendInfo>& type)
{
    type.Define({
        FIELD(RequestId, .Json = "uuid"),
        FIELD(FriendData, .Json = "friend"),
    });
}

void FriendsInfoResult::Describe(Lib::Engine::TypeBuilder<FriendsInfoResult>& type)
{
    type.Define({FIELD(FriendsData, .Json = "friends")});
}

void PossibleFriendsInfoResult::Describe(Lib::Engine::TypeBuilder<PossibleFriendsInfoResult>& type)
{
    type.Define({FIELD(PossibleFriendsData, .Json = "possible_friends")});
}

void OfferFriendshipResult::Describe(Lib::Engine::TypeBuilder<OfferFriendshipResult>& type)
{
    type.Define({
        FIELD(FriendRequestUuid, .Json = "friend_request_uuid"),
        FIELD(ReceiverUuid, .Json = "receiver_uuid"),
    });
}

}

namespace Api::Protocol::Message::HttpCalls
{

OfferFriendshipRequest::OfferFriendshipRequest(std::string publicCode) : PublicCode(std::move(publicCode)) {}

void OfferFriendshipRequest::Describe(Lib::Engine::TypeBuilder<OfferFriendshipRequest>& type)
{
    type.Define<HttpRequestBase>({FIELD(PublicCode, .Json = "code")});
}

AcceptFriendRequest::AcceptFriendRequest(std::string requestId) : RequestId(std::move(requestId)) {}

RejectFriendRequest::RejectFriendRequest(std::string requestId) : RequestId(std::move(requestId)) {}

RemoveFriendRequest::RemoveFriendRequest(std::string requestId) : RequestId(std::move(requestId)) {}

}
