#pragma once

#include "meta/names.h"
#include "net/meta/protocol/friends_api.h"

namespace App::Client::Meta::States
{

struct FriendsState
{
    enum class ContactType : std::int32_t
    {
        Possible = 0,
        Request = 1, // he has asked
        Friend = 2,
    };

    struct PlayerContact
    {
        Lib::Engine::Guid PlayerId;
        std::string Name;
        std::uint32_t LeaguePoints = 0;
        Mechanic::Friends::Model::PlayerStatus Status{};
        bool IsInSquad = false;
        FriendsState::ContactType ContactType{};
        std::string RequestId; // of the friendship or the request for it
        const Mechanic::Meta::Configs::PlayerClassConfig* PlayerClassConfig = nullptr;
        std::string PublicCode;

        // with the default class for an unknown one
        static PlayerContact FromFriendData(const Mechanic::Meta::Models::FriendData& data,
                                            FriendsState::ContactType contactType);
        static PlayerContact FromFriendInfo(const Mechanic::Meta::Models::FriendInfo& info,
                                            FriendsState::ContactType contactType);

        // The one to show: a member of a squad is in a group, unless he is away or fighting.
        Mechanic::Friends::Model::PlayerStatus EnsuredStatus() const;
    };

    std::vector<PlayerContact> Contacts;
};

void Describe(Lib::Engine::EnumBuilder<FriendsState::ContactType>& values);

}
