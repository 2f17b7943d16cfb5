#pragma once

#include "meta/friends/friends_messages.h"
#include "meta/states/friends_state.h"
#include "screens/names.h"
#include "ui/routing/ui_route.h"

#include <optional>
#include <unordered_map>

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
    using ContactType = States::FriendsState::ContactType;

    struct Change
    {
        std::string Name;
        std::optional<ContactType> Type; // none for who leaves
        const char* News;
    };

    void OnEnabled() override;
    void OnDisabled() override { _unsubscriber.UnsubscribeAll(); }

    void ShowProfile(const Mechanic::Friends::Messages::CharacterProfileMessage& message);
    void OnInviteSent(const Mechanic::Friends::Messages::FriendshipInviteSent&);
    void Expect(const std::string& requestId, std::optional<ContactType> type, const char* news);
    void TellOfChanges();

    Ref<Lib::Engine::Sprite> _warningIcon;
    Ref<Lib::Engine::Sprite> _contactIcon;

    std::unordered_map<std::string, Change> _changes; // that are under way, by their request
    UI::Routing::RoutePtr _askedForProfileAt;
    Unsubscriber _unsubscriber;
};

}
