#pragma once

#include "meta/friends/friends_messages.h"
#include "meta/states/friends_state.h"
#include "screens/names.h"

#include <unordered_map>
#include <unordered_set>

namespace Lib::Engine
{
class Sprite;
}

namespace App::Client::Meta::Views::Friends
{

// Shows what the friends service answers, on whichever screen the player asked: a profile, an offer that was sent, a
// contact gained or gone. So it stands on a node that no route switches off.
class ContactNewsPresenter final : public SceneBehaviour
{
public:
    static void Describe(TypeBuilder<ContactNewsPresenter>& type);

private:
    void OnEnabled() override;
    void OnDisabled() override { _unsubscriber.UnsubscribeAll(); }

    void ShowProfile(const Mechanic::Friends::Messages::CharacterProfileMessage& message);
    void OnInviteSent(const Mechanic::Friends::Messages::FriendshipInviteSent&);
    void OnAccept(const Mechanic::Friends::Messages::AcceptFriendRequestMessage& message);
    void ExpectToLeave(const std::string& requestId);
    void OnContacts(const std::shared_ptr<States::FriendsState>& state);

    Ref<Lib::Engine::Sprite> _warningIcon;
    Ref<Lib::Engine::Sprite> _contactIcon;

    std::shared_ptr<States::FriendsState> _state;

    // what the server hasn't confirmed, by its request
    std::unordered_set<std::string> _acceptedRequests;
    std::unordered_map<std::string, States::FriendsState::PlayerContact> _leaving;
    Unsubscriber _unsubscriber;
};

}
