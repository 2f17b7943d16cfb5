#include "screens/social/friends/contact_news_presenter.h"

#include "app/meta/meta_routes.h"
#include "engine/describe/type_builder.h"
#include "engine/render/sprite.h"
#include "screens/meta_access.h"
#include "screens/social/info_popup.h"
#include "screens/view_parts.h"

namespace App::Client::Meta::Views::Friends
{

using namespace Mechanic::Friends::Messages;
using States::FriendsState;
using ContactType = FriendsState::ContactType;
using Self = ContactNewsPresenter;

static constexpr const char* INVITE_SENT = "friends.popup.sent_invitation.text";
static constexpr const char* CONTACT_ADDED_MSG_KEY = "friends.popup.friend_added.text";
static constexpr const char* DELETE_MSG_KEY = "friends.popup.removed_friend.text";
static constexpr const char* REQUEST_REJECTED_MSG_KEY = "friends.popup.request_cancelled.text";

void ContactNewsPresenter::OnEnabled()
{
    HearMessage<CharacterProfileMessage>({this, &Self::ShowProfile}, _unsubscriber);
    HearMessage<FriendshipInviteSent>({this, &Self::OnInviteSent}, _unsubscriber);
    HearMessage<AcceptFriendRequestMessage>({this, &Self::OnAccept}, _unsubscriber);
    HearMessage<RejectFriendRequestMessage>([this](auto& wish) { ExpectToLeave(wish.RequestId); }, _unsubscriber);
    HearMessage<RemoveFriendMessage>([this](auto& wish) { ExpectToLeave(wish.RequestId); }, _unsubscriber);
    FollowState<FriendsState>({this, &Self::OnContacts}, _unsubscriber);
}

void ContactNewsPresenter::ShowProfile(const CharacterProfileMessage& message)
{
    const auto route = std::make_shared<Routes::MetaCharacterStatsRoute>();
    route->PlayerCharacter = message.PlayerCharacter;
    route->LeagueMaxPoints = message.LeagueMaxPoints;
    MetaFacade::Current().Router.GoTo(route);
}

void ContactNewsPresenter::OnInviteSent(const FriendshipInviteSent&)
{
    ShowInfoPopup("", Translated(INVITE_SENT), _warningIcon);
}

void ContactNewsPresenter::OnAccept(const AcceptFriendRequestMessage& message)
{
    _acceptedRequests.insert(message.RequestId);
}

void ContactNewsPresenter::ExpectToLeave(const std::string& requestId)
{
    if (const auto contact = std::ranges::find(_state->Contacts, requestId, &FriendsState::PlayerContact::RequestId);
        contact != _state->Contacts.end())
        _leaving.insert_or_assign(requestId, *contact);
}

void ContactNewsPresenter::OnContacts(const std::shared_ptr<FriendsState>& state)
{
    _state = state;
    for (auto& contact : state->Contacts)
        if (contact.ContactType == ContactType::Friend && _acceptedRequests.erase(contact.RequestId))
            ShowInfoPopup(contact.Name, Translated(CONTACT_ADDED_MSG_KEY), _contactIcon);

    std::erase_if(_leaving, [&](auto& entry) {
        auto& [requestId, contact] = entry;
        if (std::ranges::count(state->Contacts, requestId, &FriendsState::PlayerContact::RequestId))
            return false;
        const bool wasFriend = contact.ContactType == ContactType::Friend;
        ShowInfoPopup(contact.Name, Translated(wasFriend ? DELETE_MSG_KEY : REQUEST_REJECTED_MSG_KEY), _contactIcon);
        return true;
    });
}

void ContactNewsPresenter::Describe(TypeBuilder<ContactNewsPresenter>& type)
{
    type.Define<SceneBehaviour>({FIELD(_warningIcon, .Required = true), FIELD(_contactIcon, .Required = true)});
}

}
