#pragma once

#include "meta/profile/player_character.h"
#include "telemetry/client/flow_events.h"

#include <string>

namespace Mechanic::Friends::Messages
{

using App::Statistics::Client::Events::Flow::FriendsRequestType;

// What screens ask for.

struct RequestFriendsListMessage
{};

struct OfferFriendshipMessage
{
    std::string PublicCode;
    FriendsRequestType OfferKind{};
};

struct RemoveFriendMessage
{
    std::string RequestId;
};

struct AcceptFriendRequestMessage
{
    std::string RequestId;
};

struct RejectFriendRequestMessage
{
    std::string RequestId;
};

// answered by a CharacterProfileMessage
struct ShowCharacterProfileMessage
{
    Lib::Engine::Guid Guid;
};

// What the service tells.

// twice for an offer that is refused with status 400
struct FriendsErrorMessage
{
    std::uint32_t ErrorCode = 0;
};

struct FriendshipInviteSent
{};

struct CharacterProfileMessage
{
    Profile::Model::PlayerCharacter PlayerCharacter;
    std::int32_t LeagueMaxPoints = 0;
};

}
