#pragma once

#include "engine/loop/streams/stream.h"
#include "meta/states/friends_state.h"
#include "meta/states/squad_event.h"
#include "screens/names.h"
#include "ui/views/stateful_ui_component.h"

#include <deque>
#include <unordered_set>

namespace Lib::Engine
{
class Sprite;
}

namespace App::Client::Meta::Views::Squads
{

using States::SquadEvent;

struct SquadInviteQueueModel final : UI::IUIComponentModel
{
    const Mechanic::Meta::StateProperty<States::FriendsState>& AllContacts;
    const Lib::Engine::Stream<std::shared_ptr<const SquadEvent::Invite>> InviteEvents;

    SquadInviteQueueModel();

    void OnEnabled() override {}
    void OnDisabled() override {}
    void Dispose() override {}
};

// Shows the invitations into squads one by one, where they interrupt nothing.
//
// - It stands on a node that no route switches off.
// - The service is asked for the open ones again and again, so each arrives many times.
// - After one is accepted the others wait for the next that is new.
class SquadInvitePresenter final : public UI::StatefulUIComponent<SquadInviteQueueModel>
{
public:
    static constexpr int RefreshFrames = 600;

    // The last task of the main screen's messages; it holds for all later stays.
    static Fiber AllowPresentation();

    static void Describe(TypeBuilder<SquadInvitePresenter>& type);

private:
    std::shared_ptr<SquadInviteQueueModel> CreateModel() override { return std::make_shared<SquadInviteQueueModel>(); }
    void SubscribeToState(Lib::Engine::CompositeDisposable& disposables) override;
    void OnUpdate() override;

    void OnInviteEvent(const std::shared_ptr<const SquadEvent::Invite>& inviteEvent);
    void OnNewInvite(SquadEvent::Invite::New invite);
    void OnExpired(Lib::Engine::Guid inviteUuid);
    bool IsKnown(Lib::Engine::Guid inviteUuid) const;
    Mechanic::Friends::Model::PlayerStatus StatusOf(const Mechanic::Meta::Models::FriendData& inviter) const;
    Fiber ShowInvites();
    Fiber ShowInvite(SquadEvent::Invite::New invite, bool& isAccepted);
    bool CanShowPopup() const;

    Ref<Lib::Engine::Sprite> _contactIcon;

    std::deque<SquadEvent::Invite::New> _invites;
    std::unordered_set<Lib::Engine::Guid> _endedInvites; // also answered ones: lists that come late still name them
    std::optional<Lib::Engine::Guid> _inviteInHand;      // the latest that was taken from the queue
    FiberHandle _showing;

    static inline bool _presentationAllowed = false;
};

}
