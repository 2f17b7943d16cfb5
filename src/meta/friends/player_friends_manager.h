#pragma once

#include "meta/a_meta_service.h"
#include "meta/friends/friends_messages.h"
#include "meta/pushes.h"
#include "meta/states/friends_state.h"
#include "net/meta/protocol/presence_events.h"
#include "net/meta/protocol/private_message_events.h"

#include <map>
#include <unordered_set>

namespace Mechanic::Friends
{

// The player's friends, those who ask to be, and suggestions. Requests load the lists, pushes keep them current, and a
// command changes them only with its answer. That says nothing more, so the lists must confirm it.
class PlayerFriendsManager final : public Meta::AMetaService
{
public:
    PlayerFriendsManager(Meta::Requests& requests, const Meta::PrivateMessageStream& privateMessageEvents,
                         const Meta::PresenceStream& playerPresenceEvents);

    const Meta::StateProperty<Meta::States::FriendsState>& State() const { return _state; }

    void Invalidate() override;

private:
    using ContactType = Meta::States::FriendsState::ContactType;
    using PlayerContact = Meta::States::FriendsState::PlayerContact;
    using Players = std::unordered_set<Lib::Engine::Guid>;

    void OnResponse(const Meta::Response& response) override;
    void OnOrderFailed(const Meta::Response& answer) override;

    void Offer(const Messages::OfferFriendshipMessage& message);
    void OnOffered(const Meta::Response& response);

    void OnPresence(const Meta::Pushes::PresenceEvent& event);
    void OnPresenceChange(const Meta::Pushes::PresenceDiffEvent& event);
    void OnMatchmakingStatus(const Meta::Pushes::MatchmakingStatusUpdateEvent& event);
    void OnParticipation(const Meta::Pushes::ParticipationStatusUpdateEvent& event);
    void OnRequested(const Meta::Pushes::FriendRequestEvent& event);
    void OnAccepted(const Meta::Pushes::FriendRequestAcceptedEvent& event);
    void OnDeleted(const Meta::Pushes::FriendDeletedEvent& event);

    void AddPushed(Meta::Models::FriendInfo info, ContactType type);
    void UpdateContactByType(PlayerContact contact);
    void FillContacts(const std::vector<Meta::Models::FriendInfo>& friendsInfo, ContactType type);
    void RemoveContact(const std::string& requestId);
    void MakeFriend(const std::string& requestId);
    void UpdateFriendsStatus(const Players& players, Model::PlayerStatus status);
    void UpdateFriendsStatusFromLastPresenceData();

    Meta::OwnedState<Meta::States::FriendsState> _state;
    // the last snapshot with all changes since, for lists that arrive later
    Players _present, _left;
    std::map<std::string, App::Statistics::Client::Events::Flow::FriendsRequestType> _offerKinds; // by code
};

}
