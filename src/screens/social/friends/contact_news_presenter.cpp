#include "screens/social/friends/contact_news_presenter.h"

#include "app/meta/meta_routes.h"
#include "engine/describe/type_builder.h"
#include "engine/render/sprite.h"
#include "net/meta/protocol/friends_api.h"
#include "screens/meta_access.h"
#include "screens/social/info_popup.h"
#include "screens/view_parts.h"

namespace App::Client::Meta::Views::Friends
{

using namespace Mechanic::Friends::Messages;
using States::FriendsState;
using PlayerContact = FriendsState::PlayerContact;
using Self = ContactNewsPresenter;

static constexpr const char* INVITE_SENT = "friends.popup.sent_invitation.text";
static constexpr const char* CONTACT_ADDED_MSG_KEY = "friends.popup.friend_added.text";
static constexpr const char* DELETE_MSG_KEY = "friends.popup.removed_friend.text";
static constexpr const char* REQUEST_REJECTED_MSG_KEY = "friends.popup.request_cancelled.text";

static bool IsChangingContacts(const States::OrdersState& orders)
{
    return orders.Has<Calls::AcceptFriendRequest>() || orders.Has<Calls::RejectFriendRequest>() ||
           orders.Has<Calls::RemoveFriendRequest>();
}

void ContactNewsPresenter::OnEnabled()
{
    HearMessage<ShowCharacterProfileMessage>(
        [this](auto&) { _askedForProfileAt = MetaFacade::Current().Router.CurrentRoute().Value(); }, _unsubscriber);
    HearMessage<CharacterProfileMessage>({this, &Self::ShowProfile}, _unsubscriber);
    HearMessage<FriendshipInviteSent>({this, &Self::OnInviteSent}, _unsubscriber);
    HearMessage<AcceptFriendRequestMessage>(
        [this](auto& wish) { Expect(wish.RequestId, ContactType::Friend, CONTACT_ADDED_MSG_KEY); }, _unsubscriber);
    HearMessage<RejectFriendRequestMessage>(
        [this](auto& wish) { Expect(wish.RequestId, {}, REQUEST_REJECTED_MSG_KEY); }, _unsubscriber);
    HearMessage<RemoveFriendMessage>([this](auto& wish) { Expect(wish.RequestId, {}, DELETE_MSG_KEY); }, _unsubscriber);
    // a refused acceptance is told with its reason
    HearMessage<FriendsErrorMessage>(
        [this](auto&) { std::erase_if(_changes, [](auto& entry) { return entry.second.Type.has_value(); }); },
        _unsubscriber);
    HearOrderEnd(&IsChangingContacts, [this] { TellOfChanges(); }, _unsubscriber);
}

void ContactNewsPresenter::ShowProfile(const CharacterProfileMessage& message)
{
    // he has gone on meanwhile
    if (MetaFacade::Current().Router.CurrentRoute().Value() != _askedForProfileAt)
        return;

    const auto route = std::make_shared<Routes::MetaCharacterStatsRoute>();
    route->PlayerCharacter = message.PlayerCharacter;
    route->LeagueMaxPoints = message.LeagueMaxPoints;
    MetaFacade::Current().Router.GoTo(route);
}

void ContactNewsPresenter::OnInviteSent(const FriendshipInviteSent&)
{
    ShowInfoPopup("", Translated(INVITE_SENT), _warningIcon);
}

void ContactNewsPresenter::Expect(const std::string& requestId, std::optional<ContactType> type, const char* news)
{
    auto& contacts = StateOf<FriendsState>().Value()->Contacts;
    if (const auto contact = std::ranges::find(contacts, requestId, &PlayerContact::RequestId);
        contact != contacts.end())
        _changes.insert_or_assign(requestId, Change{contact->Name, type, news});
}

// By now the lists show what came of them, whatever the answers said.
void ContactNewsPresenter::TellOfChanges()
{
    auto& contacts = StateOf<FriendsState>().Value()->Contacts;
    for (auto& [requestId, change] : std::exchange(_changes, {}))
    {
        const auto contact = std::ranges::find(contacts, requestId, &PlayerContact::RequestId);
        if (change.Type == (contact == contacts.end() ? std::nullopt : std::optional(contact->ContactType)))
            ShowInfoPopup(change.Name, Translated(change.News), _contactIcon);
        else
            PublishMessage<FriendsErrorMessage>();
    }
}

void ContactNewsPresenter::Describe(TypeBuilder<ContactNewsPresenter>& type)
{
    type.Define<SceneBehaviour>({FIELD(_warningIcon, .Required = true), FIELD(_contactIcon, .Required = true)});
}

}
