#include "local_meta/routes/routes.h"

#include "local_meta/social/friends.h"

namespace App::LocalMeta
{

using namespace Calls;

void AddFriendRoutes(Router& router, Friends& friends)
{
    router.Add(FriendsInfoRequest(), [&](Call& call, auto&) { return friends.ViewFriends(*call.Player); });
    router.Add(FriendsIncomingRequests(), [&](Call& call, auto&) { return friends.ViewRequests(*call.Player); });
    router.Add(PossibleFriendsInfoRequest(), [&](Call& call, auto&) { return friends.ViewPossible(*call.Player); });
    router.Add(OfferFriendshipRequest(),
               [&](Call& call, auto& request) { return friends.Offer(*call.Player, request.PublicCode); });
    router.Add(AcceptFriendRequest(Router::Any),
               [&](Call& call, auto&) { friends.Accept(*call.Player, call.Parameter); });
    router.Add(RejectFriendRequest(Router::Any),
               [&](Call& call, auto&) { friends.Reject(*call.Player, call.Parameter); });
    router.Add(RemoveFriendRequest(Router::Any),
               [&](Call& call, auto&) { friends.Remove(*call.Player, call.Parameter); });
}

}
