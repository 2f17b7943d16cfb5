#include "meta/friends/player_friends_manager.h"

#include "net/meta/protocol/account_api.h"
#include "telemetry/client/client_statistics_emitter_facade.h"
#include "telemetry/client/client_statistics_initializer.h"

namespace Mechanic::Friends
{

using namespace Meta;
using namespace Messages;
using namespace Pushes;
using namespace Responses;
using Model::PlayerStatus;

PlayerFriendsManager::PlayerFriendsManager(Meta::Requests& requests, const PrivateMessageStream& privateMessageEvents,
                                           const PresenceStream& playerPresenceEvents)
    : AMetaService(requests)
{
    Hear<RequestFriendsListMessage>([this](auto&) { Invalidate(); });
    Hear(&PlayerFriendsManager::Offer);
    Hear<RemoveFriendMessage>([this](auto& wish) { OrderSilently<Calls::RemoveFriendRequest>(wish.RequestId); });
    Hear<AcceptFriendRequestMessage>([this](auto& wish) { OrderSilently<Calls::AcceptFriendRequest>(wish.RequestId); });
    Hear<RejectFriendRequestMessage>([this](auto& wish) { OrderSilently<Calls::RejectFriendRequest>(wish.RequestId); });
    // he may be gone: his profile must not be asked for until it is answered
    Hear<ShowCharacterProfileMessage>(
        [this](auto& wish) { OrderSilently<Calls::ViewPlayerRequest>(wish.Guid.ToString()); });

    _unsubscriber.Add(Follow(playerPresenceEvents, this, &PlayerFriendsManager::OnMatchmakingStatus));
    _unsubscriber.Add(Follow(playerPresenceEvents, this, &PlayerFriendsManager::OnParticipation));
    _unsubscriber.Add(Follow(playerPresenceEvents, this, &PlayerFriendsManager::OnPresenceChange));
    _unsubscriber.Add(Follow(playerPresenceEvents, this, &PlayerFriendsManager::OnPresence));
    _unsubscriber.Add(Follow(privateMessageEvents, this, &PlayerFriendsManager::OnRequested));
    _unsubscriber.Add(Follow(privateMessageEvents, this, &PlayerFriendsManager::OnAccepted));
    _unsubscriber.Add(Follow(privateMessageEvents, this, &PlayerFriendsManager::OnDeleted));
}

void PlayerFriendsManager::Invalidate()
{
    Ask<Calls::FriendsInfoRequest>();
    Ask<Calls::FriendsIncomingRequests>();
    Ask<Calls::PossibleFriendsInfoRequest>();
}

void PlayerFriendsManager::Offer(const OfferFriendshipMessage& message)
{
    _offerKinds[message.PublicCode] = message.OfferKind;
    OrderSilently<Calls::OfferFriendshipRequest>(message.PublicCode);
}

void PlayerFriendsManager::OnOrderFailed(const Response& answer)
{
    Invalidate();
    if (RequestOf<Calls::OfferFriendshipRequest>(answer) || RequestOf<Calls::ViewPlayerRequest>(answer))
        Publish(FriendsErrorMessage{answer.ErrorCode});
}

void PlayerFriendsManager::OnOffered(const Response& response)
{
    auto& offer = As<OfferFriendshipResponse>(response)->GetResult();
    auto& code = Lib::Engine::Deref(RequestOf<Calls::OfferFriendshipRequest>(response)).PublicCode;
    Publish(FriendshipInviteSent());
    if (auto* statistics = App::Statistics::Client::ClientStatisticsInitializer::FindFacade())
        statistics->FriendshipRequestedFromList(offer.ReceiverUuid.ToString(), offer.FriendRequestUuid.ToString(),
                                                _offerKinds[code]);
}

static void PublishProfile(const Models::ViewPlayerResult& player)
{
    CharacterProfileMessage message{{}, player.LeagueMaxPoints};
    auto& character = message.PlayerCharacter;
    character.Profile = player.MetaData.value_or(character.Profile);
    character.LeaguePoints = player.LeaguePoints;
    character.FillFromEquipmentData(player.Equipment.value_or(Models::EquipmentData()));
    Publish(message);
}

void PlayerFriendsManager::OnResponse(const Response& response)
{
    if (auto* friends = As<FriendsInfoResponse>(response))
        FillContacts(friends->GetResult().FriendsData, ContactType::Friend);
    else if (auto* requests = As<FriendsIncomingRequestsResponse>(response))
        FillContacts(requests->GetResult().FriendsData, ContactType::Request);
    else if (auto* possible = As<PossibleFriendsResponse>(response))
    {
        std::vector<Models::FriendInfo> suggestions;
        for (auto& player : possible->GetResult().PossibleFriendsData)
            suggestions.push_back({"", player});
        FillContacts(suggestions, ContactType::Possible);
    }
    else if (As<RemoveFriendResponse>(response))
        RemoveContact(Lib::Engine::Deref(RequestOf<Calls::RemoveFriendRequest>(response)).RequestId);
    else if (As<RejectFriendRequestResponse>(response))
        RemoveContact(Lib::Engine::Deref(RequestOf<Calls::RejectFriendRequest>(response)).RequestId);
    else if (As<AcceptFriendRequestResponse>(response))
        MakeFriend(Lib::Engine::Deref(RequestOf<Calls::AcceptFriendRequest>(response)).RequestId);
    else if (auto* player = As<ViewPlayerResponse>(response))
        PublishProfile(player->GetResult());
    else if (As<OfferFriendshipResponse>(response))
        OnOffered(response);
    else if (response.StatusCode == 400 &&
             (As<OfferFriendshipErrorResponse>(response) || As<AcceptFriendRequestErrorResponse>(response)))
        Publish(FriendsErrorMessage{response.ErrorCode});
}

void PlayerFriendsManager::OnPresence(const PresenceEvent& event)
{
    // who isn't among them any more has left while the line was down
    _left = std::exchange(_present, {event.UserIds.begin(), event.UserIds.end()});
    for (auto& player : _present)
        _left.erase(player);
    UpdateFriendsStatusFromLastPresenceData();
}

void PlayerFriendsManager::OnPresenceChange(const PresenceDiffEvent& event)
{
    auto move = [this](const PresenceEvent& players, Players& from, Players& to, PlayerStatus status) {
        const Players moved(players.UserIds.begin(), players.UserIds.end());
        for (auto& player : moved)
            from.erase(player);
        to.insert(moved.begin(), moved.end());
        UpdateFriendsStatus(moved, status);
    };
    move(event.Joins, _left, _present, PlayerStatus::Online);
    move(event.Leaves, _present, _left, PlayerStatus::Offline);
}

void PlayerFriendsManager::OnMatchmakingStatus(const MatchmakingStatusUpdateEvent& event)
{
    UpdateFriendsStatus({event.UserId}, event.Status == PlayerStatus::Ready ? PlayerStatus::Online : event.Status);
}

void PlayerFriendsManager::OnParticipation(const ParticipationStatusUpdateEvent& event)
{
    const auto contact = std::ranges::find(_state->Contacts, event.UserId, &PlayerContact::PlayerId);
    if (contact == _state->Contacts.end())
        return;

    contact->IsInSquad = event.IsInSquad;
    _state.Fire();
}

void PlayerFriendsManager::OnRequested(const FriendRequestEvent& event)
{
    AddPushed({event.Uuid, event.FriendData}, ContactType::Request);
}

void PlayerFriendsManager::OnAccepted(const FriendRequestAcceptedEvent& event)
{
    AddPushed({event.Uuid, event.FriendData}, ContactType::Friend);
}

void PlayerFriendsManager::OnDeleted(const FriendDeletedEvent& event)
{
    if (std::erase_if(_state->Contacts, [&](auto& contact) {
            return contact.ContactType == ContactType::Friend && contact.RequestId == event.Uuid;
        }))
        _state.Fire();
}

// he has just done something, so he is there
void PlayerFriendsManager::AddPushed(Models::FriendInfo info, ContactType type)
{
    info.FriendData.Status = PlayerStatus::Online;
    UpdateContactByType(PlayerContact::FromFriendInfo(info, type));
}

void PlayerFriendsManager::UpdateContactByType(PlayerContact contact)
{
    if (contact.ContactType == ContactType::Friend)
        std::erase_if(_state->Contacts, [&](auto& other) { return other.PlayerId == contact.PlayerId; });
    _state->Contacts.push_back(std::move(contact));
    _state.Fire();
}

void PlayerFriendsManager::FillContacts(const std::vector<Models::FriendInfo>& friendsInfo, ContactType type)
{
    std::erase_if(_state->Contacts, [&](auto& contact) { return contact.ContactType == type; });
    for (auto& info : friendsInfo)
        _state->Contacts.push_back(PlayerContact::FromFriendInfo(info, type));
    _state.Fire();
    UpdateFriendsStatusFromLastPresenceData();
}

void PlayerFriendsManager::RemoveContact(const std::string& requestId)
{
    std::erase_if(_state->Contacts, [&](auto& contact) { return contact.RequestId == requestId; });
    _state.Fire();
    Invalidate();
}

void PlayerFriendsManager::MakeFriend(const std::string& requestId)
{
    const auto contact = std::ranges::find(_state->Contacts, requestId, &PlayerContact::RequestId);
    if (contact == _state->Contacts.end())
        return;

    contact->ContactType = ContactType::Friend;
    UpdateContactByType(*contact);
    Invalidate();
}

void PlayerFriendsManager::UpdateFriendsStatus(const Players& players, PlayerStatus status)
{
    for (auto& contact : _state->Contacts)
    {
        // who goes into a battle leaves the topic
        const bool isFighting = contact.Status == PlayerStatus::InBattle && status == PlayerStatus::Offline;
        if (!isFighting && players.contains(contact.PlayerId))
            contact.Status = status;
    }
    _state.Fire();
}

void PlayerFriendsManager::UpdateFriendsStatusFromLastPresenceData()
{
    if (!_present.empty())
        UpdateFriendsStatus(_present, PlayerStatus::Online);
    if (!_left.empty())
        UpdateFriendsStatus(_left, PlayerStatus::Offline);
}

}
