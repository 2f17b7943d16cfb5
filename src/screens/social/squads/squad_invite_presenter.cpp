#include "screens/social/squads/squad_invite_presenter.h"

#include "app/meta/meta_receive_reward_route.h"
#include "app/meta/meta_routes.h"
#include "engine/describe/type_builder.h"
#include "engine/loop/clock.h"
#include "engine/render/sprite.h"
#include "meta/squads/squad_messages.h"
#include "screens/main/view_utils.h"
#include "screens/meta_access.h"
#include "screens/social/info_popup.h"
#include "screens/social/squads/squad_invitation_modal_view.h"
#include "screens/view_parts.h"

namespace App::Client::Meta::Views::Squads
{

using namespace Lib::Engine;
using Mechanic::Friends::Model::PlayerStatus;
using Invite = SquadEvent::Invite;
using InviteSetting = SquadInvitationModalView::Setting;

static void AskForInvites() { PublishMessage<Mechanic::Squads::Impl::Messages::RequestSquadInviteListCommand>(); }

SquadInviteQueueModel::SquadInviteQueueModel()
    : AllContacts(StateOf<States::FriendsState>()),
      InviteEvents(MetaFacade::Current().GetObservable<SquadEvent>().OfClass<const Invite>())
{}

Fiber SquadInvitePresenter::AllowPresentation()
{
    _presentationAllowed = true;
    co_await NextFrame();
}

void SquadInvitePresenter::SubscribeToState(CompositeDisposable& disposables)
{
    const Delegate<void(const std::shared_ptr<const Invite>&)> onInvite(this, &SquadInvitePresenter::OnInviteEvent);
    disposables.Add(Model().InviteEvents.Subscribe(onInvite));
    AskForInvites();
}

void SquadInvitePresenter::OnUpdate()
{
    if (Clock::FrameNumber() % RefreshFrames == 0)
        AskForInvites();
}

void SquadInvitePresenter::OnInviteEvent(const std::shared_ptr<const Invite>& inviteEvent)
{
    if (auto* expired = dynamic_cast<const Invite::Expired*>(inviteEvent.get()))
        OnExpired(expired->InviteUuid);
    else if (auto* invite = dynamic_cast<const Invite::New*>(inviteEvent.get()))
        OnNewInvite(*invite);
    else
        throw OutOfRangeError("An invitation is neither new nor expired.", "inviteEvent");
}

void SquadInvitePresenter::OnExpired(Guid inviteUuid)
{
    _endedInvites.insert(inviteUuid);
    if (inviteUuid == _inviteInHand)
        InviteSetting::Hide<InviteSetting>();
}

void SquadInvitePresenter::OnNewInvite(Invite::New invite)
{
    if (IsKnown(invite.InviteUuid))
        return;
    invite.Friend.Status = StatusOf(invite.Friend);
    _invites.push_back(std::move(invite));
    if (!_showing.IsRunning())
        _showing = StartFiber(*this, ShowInvites());
}

bool SquadInvitePresenter::IsKnown(Guid inviteUuid) const
{
    return inviteUuid == _inviteInHand || _endedInvites.contains(inviteUuid) ||
           std::ranges::count(_invites, inviteUuid, &Invite::New::InviteUuid) > 0;
}

// "Ready" says only that he can be invited; the list of friends knows more.
PlayerStatus SquadInvitePresenter::StatusOf(const Mechanic::Meta::Models::FriendData& inviter) const
{
    if (inviter.Status != PlayerStatus::Ready)
        return inviter.Status;

    auto& contacts = Model().AllContacts.Value()->Contacts;
    const auto contact = std::ranges::find(contacts, inviter.Uuid, &States::FriendsState::PlayerContact::PlayerId);
    if (contact == contacts.end() || contact->EnsuredStatus() == PlayerStatus::Offline)
        return PlayerStatus::Offline;
    return inviter.InSquad ? PlayerStatus::InGroup : PlayerStatus::Online;
}

Fiber SquadInvitePresenter::ShowInvites()
{
    bool isAccepted = false;
    while (!_invites.empty() && !isAccepted)
    {
        auto invite = std::move(_invites.front());
        _invites.pop_front();
        co_await ShowInvite(std::move(invite), isAccepted);
    }
}

Fiber SquadInvitePresenter::ShowInvite(Invite::New invite, bool& isAccepted)
{
    const auto id = invite.InviteUuid;
    _inviteInHand = id;
    while (!_endedInvites.contains(id) && !CanShowPopup())
        co_await Seconds(1);
    if (_endedInvites.contains(id))
        co_return;

    const auto window = UI::ModalWindows::ShowModal<InviteSetting>(id, invite.Friend);
    co_await window->HiddenTask();
    isAccepted = window->Result() == SquadInvitationModalView::ShowResult::Accept;
    // one that was taken away without an answer may come again, unless its time is over
    if (window->Result())
        _endedInvites.insert(id);
    else if (_endedInvites.contains(id))
        ShowInfoPopup(invite.Friend.MetaData ? invite.Friend.MetaData->Name : "",
                      Translated("squad_invitation.expired"), _contactIcon);
    else
        _inviteInHand.reset();
}

// An invitation lives for a minute, so it doesn't line up behind another window either, nor behind the messages that a
// search holds back.
bool SquadInvitePresenter::CanShowPopup() const
{
    using namespace Routes;
    auto& windows = UI::ModalWindows::ModalManager::Instance();
    return (_presentationAllowed || ViewUtils::SeeksBattle()) && !ViewUtils::IsCurrentRoute<MetaReceiveRewardRoute>() &&
           !ViewUtils::IsCurrentRoute<MetaStoreRoute>() && !ViewUtils::IsCurrentRoute<MetaBattlePassPurchaseRoute>() &&
           !windows.HasAnySettingShownOrInQueue() && windows.IsPopupAllowed(typeid(InviteSetting));
}

void SquadInvitePresenter::Describe(TypeBuilder<SquadInvitePresenter>& type)
{
    type.Define<SceneBehaviour>({FIELD(_contactIcon, .Required = true)});
}

}
