#include "screens/social/friends/friends_element_view.h"

#include "app/client/client_app.h"
#include "engine/describe/type_builder.h"
#include "engine/ui/controls/button.h"
#include "meta/friends/friends_messages.h"
#include "meta/squads/squad_messages.h"
#include "meta/states/squad_state.h"
#include "net/meta/protocol/friends_api.h"
#include "screens/meta_access.h"
#include "screens/social/contact_view.h"
#include "screens/view_parts.h"
#include "telemetry/client/client_statistics_emitter_facade.h"

namespace App::Client::Meta::Views::Friends
{

using namespace Mechanic::Friends::Messages;
using Mechanic::Squads::Impl::Messages::CreateSquadInviteCommand;

static constexpr const char* BUTTON_INVITE_KEY = "friends.add_friend.invite";
static constexpr const char* BUTTON_ADD_KEY = "friends.user_menu.add_friend";
static constexpr const char* BUTTON_REMOVE_KEY = "friends.user_menu.remove_friend";
static constexpr const char* BUTTON_REJECT_KEY = "friends.user_menu.reject_request";

void FriendsElementView::OnCreated()
{
    _greenButton->OnClick().Add({this, &FriendsElementView::OnGreenButton});
    _redButton->OnClick().Add({this, &FriendsElementView::OnRedButton});
    _blueButton->OnClick().Add({this, &FriendsElementView::ShowProfile});
}

void FriendsElementView::OnEnabled()
{
    FollowState<States::OrdersState>([this](auto&) { RefreshButtons(); }, _unsubscriber);
    FollowState<States::SquadState>([this](auto&) { RefreshButtons(); }, _unsubscriber);
}

void FriendsElementView::SetData(const FriendData& data)
{
    // an open menu belongs to the contact who was here before
    SetPopupShown(false);
    _data = data;
    _contact->Show(data.PlayerClassConfig, data.PlayerName, data.LeaguePoints, data.Status);

    const bool isFriend = data.ContactType == ContactType::Friend;
    WriteKey(_greenButtonText, isFriend ? BUTTON_INVITE_KEY : BUTTON_ADD_KEY);
    WriteKey(_redButtonText, isFriend ? BUTTON_REMOVE_KEY : BUTTON_REJECT_KEY);
    ShowPart(_redButton, data.ContactType != ContactType::Possible);
    RefreshButtons();
}

void FriendsElementView::RefreshButtons()
{
    auto& orders = OrdersUnderWay();
    const auto isOffered = [this](auto& order) { return order.PublicCode == _data.PublicCode; };
    const auto isHis = [this](auto& order) { return order.RequestId == _data.RequestId; };
    const bool isChanging =
        orders.Has<Calls::OfferFriendshipRequest>(isOffered) || orders.Has<Calls::AcceptFriendRequest>(isHis) ||
        orders.Has<Calls::RejectFriendRequest>(isHis) || orders.Has<Calls::RemoveFriendRequest>(isHis);
    const auto squad = StateOf<States::SquadState>().Value();
    const bool isInSquad = _data.ContactType == ContactType::Friend && squad &&
                           std::ranges::count(squad->Members, _data.PlayerId, &States::SquadMemberState::Uuid);
    _greenButton->SetInteractable(!isChanging && !isInSquad);
    _redButton->SetInteractable(!isChanging);
}

void FriendsElementView::SetPopupShown(bool isShown) { _popupMenu->SetActive(isShown); }

void FriendsElementView::ChangePopupMenuState() { SetPopupShown(!_popupMenu->IsActive()); }

void FriendsElementView::OnGreenButton()
{
    SetPopupShown(false);
    switch (_data.ContactType)
    {
    case ContactType::Possible:
        return SendFriendRequest();
    case ContactType::Request:
        return AcceptFriendRequest();
    case ContactType::Friend:
        return InviteToSquad();
    }
}

void FriendsElementView::OnRedButton()
{
    SetPopupShown(false);
    if (_data.ContactType == ContactType::Friend)
        RemoveFriend();
    else
        RejectFriendRequest();
}

// The service's answers to these four are told on every screen: see ContactNewsPresenter.

void FriendsElementView::SendFriendRequest()
{
    ReportClick("FriendsList_RequestFriendship");
    PublishMessage<OfferFriendshipMessage>({_data.PublicCode, FriendsRequestType::FromPossibleFriends});
}

void FriendsElementView::AcceptFriendRequest()
{
    ReportClick("FriendsList_AcceptFriendship");
    PublishMessage<AcceptFriendRequestMessage>({_data.RequestId});
}

void FriendsElementView::RejectFriendRequest() { PublishMessage<RejectFriendRequestMessage>({_data.RequestId}); }

void FriendsElementView::RemoveFriend()
{
    ReportClick("FriendsList_RemoveFriend");
    PublishMessage<RemoveFriendMessage>({_data.RequestId});
}

void FriendsElementView::InviteToSquad()
{
    ReportClick("FriendsList_SquadInvite");
    PublishMessage<CreateSquadInviteCommand>({_data.PlayerId});
}

void FriendsElementView::ShowProfile()
{
    SetPopupShown(false);
    ReportClick("FriendsList_OpenProfile");
    PublishMessage<ShowCharacterProfileMessage>({_data.PlayerId});
}

void FriendsElementView::ReportClick(std::string_view action) const
{
    ClientApp::Instance().ClientStatistics().ButtonClick(action, _data.PlayerId.ToString());
}

void FriendsElementView::Describe(TypeBuilder<FriendsElementView>& type)
{
    type.Define<SceneBehaviour>({
        FIELD(_contact, .Required = true),
        FIELD(_popupMenu, .Required = true),
        FIELD(_greenButton, .Required = true),
        FIELD(_blueButton, .Required = true),
        FIELD(_redButton, .Required = true),
        FIELD(_greenButtonText, .Required = true),
        FIELD(_redButtonText, .Required = true),
    });
}

}
