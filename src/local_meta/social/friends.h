#pragma once

#include "local_meta/social/presence.h"

namespace App::LocalMeta
{

// Friendships, and the requests for them, whose ids they keep. Each change is pushed to the other side.
class Friends
{
public:
    Friends(Services& services, Sockets& sockets, Presence& presence)
        : _services(services),
          _sockets(sockets),
          _presence(presence)
    {}

    bool AreFriends(Lib::Engine::Guid one, Lib::Engine::Guid other);

    Models::FriendsInfoResult ViewFriends(const Account& player);
    Models::FriendsInfoResult ViewRequests(const Account& player);
    // recent opponents, then the newest accounts
    Models::PossibleFriendsInfoResult ViewPossible(const Account& player);

    // A second one is answered like the first.
    Models::OfferFriendshipResult Offer(const Account& player, std::string code);
    void Accept(const Account& player, const std::string& request);
    void Reject(const Account& player, const std::string& request);
    void Remove(const Account& player, const std::string& friendship);

    // For fixtures: a friendship, or only a request for one. Nothing where there is either.
    void Link(Lib::Engine::Guid asker, Lib::Engine::Guid asked, bool areFriends);

private:
    std::optional<Database::Row> FindLink(Lib::Engine::Guid one, Lib::Engine::Guid other);
    Models::FriendsInfoResult View(const std::vector<Database::Row>& links);
    void CheckRoomForFriend(Lib::Engine::Guid player, Lib::Engine::Guid other);
    void TellEnd(const std::optional<Database::Row>& other, const std::string& id);

    Services& _services;
    Sockets& _sockets;
    Presence& _presence;
};

}
