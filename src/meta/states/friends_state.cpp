/*
 * Turns the server's data about other players into the contacts that the client keeps.
 * FromFriendInfo builds on FromFriendData and adds the request's id, which plain friend data
 * leaves empty. The status is stored as it came, and EnsuredStatus derives the one to show on
 * demand.
 */
#include "meta/states/friends_state.h"

#include "config/classes/player_class_set_config.h"
#include "config/game_config/game_config.h"
#include "engine/describe/type_builder.h"

namespace App::Client::Meta::States
{

using namespace Mechanic::Meta;
using PlayerContact = FriendsState::PlayerContact;

PlayerContact PlayerContact::FromFriendData(const Models::FriendData& data, FriendsState::ContactType contactType)
{
    // Missing metadata gives an empty name. Points are raised to 0 before the cast, because -5
    // would otherwise become 4294967291 as an unsigned number.
    return {
        .PlayerId = data.Uuid,
        .Name = data.MetaData ? data.MetaData->Name : "",
        .LeaguePoints = std::uint32_t(std::max(data.LeaguePoints, 0)),
        .Status = data.Status,
        .IsInSquad = data.InSquad,
        .ContactType = contactType,
        .RequestId = "",
        .PlayerClassConfig = CurrentConfig().Classes->GetPlayerClassByMetaUidOrDefault(data.ConfigMetaId),
        .PublicCode = data.PublicCode,
    };
}

PlayerContact PlayerContact::FromFriendInfo(const Models::FriendInfo& info, FriendsState::ContactType contactType)
{
    auto contact = FromFriendData(info.FriendData, contactType);
    contact.RequestId = info.RequestId;
    return contact;
}

Mechanic::Friends::Model::PlayerStatus PlayerContact::EnsuredStatus() const
{
    // A temporary FriendData with just these two fields lets the protocol's own rule decide, so it
    // isn't repeated here.
    Models::FriendData data;
    data.Status = Status;
    data.InSquad = IsInSquad;
    return data.EnsuredStatus();
}

void Describe(Lib::Engine::EnumBuilder<FriendsState::ContactType>& values)
{
    values.Define({VALUE(Possible), VALUE(Request), VALUE(Friend)});
}

}
