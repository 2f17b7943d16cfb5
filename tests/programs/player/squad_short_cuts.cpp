#include "tests/programs/player/squad_short_cuts.h"

#include "meta/squads/squad_messages.h"
#include "meta/states/friends_state.h"
#include "meta/states/squad_event.h"
#include "screens/meta_access.h"
#include "tests/programs/player/player.h"

namespace Walks
{

using namespace App::Client::Meta;
using namespace Mechanic::Squads::Impl::Messages;
using States::FriendsState;
using States::SquadEvent;

constexpr double patience = 120; // seconds: the other one may still be starting

Action InviteFriend(Words& words)
{
    return [name = std::string(words.Word("a name"))](Player& player) {
        player.WaitUntil(patience, [&] {
            for (auto& contact : Views::StateOf<FriendsState>().Value()->Contacts)
                if (contact.Name == name && contact.Status == Mechanic::Friends::Model::PlayerStatus::Online)
                {
                    Views::PublishMessage<CreateSquadInviteCommand>({contact.PlayerId});
                    return "";
                }
            return "no such friend is online";
        });
    };
}

Action FollowInvitation(Words&)
{
    return [](Player& player) {
        std::optional<Lib::Engine::Guid> invitation;
        Lib::Basis::Unsubscriber listening;
        listening.Add(MetaFacade::Current().GetObservable<SquadEvent>().Subscribe(
            [&](const std::shared_ptr<const SquadEvent>& event) {
                if (auto* invite = dynamic_cast<const SquadEvent::Invite::New*>(event.get()))
                    invitation = invite->InviteUuid;
            }));
        Views::PublishMessage<RequestSquadInviteListCommand>();
        player.WaitUntil(patience, [&] { return invitation ? "" : "nobody invites him"; });
        Views::PublishMessage<AcceptSquadInviteCommand>({*invitation});
    };
}

}
