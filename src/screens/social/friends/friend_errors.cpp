#include "screens/social/friends/friend_errors.h"

namespace App::Client::Meta::Views::Friends
{

std::string_view FriendErrors::GetLocalizationKeyByCode(std::uint32_t errorCode)
{
    switch (errorCode)
    {
    case 1001:
    case 1002:
        return "friends.popup.id_doesnt_exist.text";
    case 1003:
        return "friends.popup.max_friends_reached.text";
    case 1004:
        return "friends.popup.max_requests_reached.text";
    case 1005:
        return "friends.popup.wrong_request_accept.text";
    case 1006:
        return "friends.popup.player_has_max_friends_reached.text";
    case 1007:
        return "friends.popup.cant_offer_friendship.text";
    default:
        return "friends.popup.something_wrong.text";
    }
}

}
