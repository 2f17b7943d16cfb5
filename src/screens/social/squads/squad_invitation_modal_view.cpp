/*
 * Shows who invites the player into a squad and sends the answer. The setting carries the
 * invitation and its result, while the view only displays the inviter. Going back counts as an
 * answer as well.
 */
#include "screens/social/squads/squad_invitation_modal_view.h"

#include "config/classes/player_class_set_config.h"
#include "config/game_config/game_config.h"
#include "engine/describe/type_builder.h"
#include "meta/squads/squad_messages.h"
#include "screens/meta_access.h"
#include "screens/social/contact_view.h"

namespace App::Client::Meta::Views::Squads
{

using namespace Mechanic::Squads::Impl::Messages;

void SquadInvitationModalView::Setting::Answer(ShowResult result)
{
    // a window that fades still takes taps
    if (_result)
        return;
    // Set before anything is sent, so that a further call returns above and one invitation gets
    // one command.
    _result = result;
    if (result == ShowResult::Accept)
        PublishMessage<AcceptSquadInviteCommand>({_inviteUuid});
    else
        PublishMessage<RejectSquadInviteCommand>({_inviteUuid});
    Hide();
}

void SquadInvitationModalView::Setting::GoBack(UI::Navigation::GoBackEventData& eventData)
{
    // Stopped here, so that the same step back does not also reach another target.
    eventData.StopPropogation();
    Answer(ShowResult::Close);
}

void SquadInvitationModalView::Init(std::shared_ptr<Setting> setting,
                                    const Mechanic::Meta::Models::FriendData& friendData)
{
    _setting = std::move(setting);
    auto* playerClass = CurrentConfig().Classes->GetPlayerClassByMetaUidOrDefault(friendData.ConfigMetaId);
    // A friend may come without MetaData; the name is then left empty.
    _inviter->Show(playerClass, friendData.MetaData ? friendData.MetaData->Name : "", friendData.LeaguePoints,
                   friendData.EnsuredStatus());
}

void SquadInvitationModalView::Describe(TypeBuilder<SquadInvitationModalView>& type)
{
    type.Define<SceneBehaviour>({FIELD(_inviter, .Required = true)});
    type.Operations({OPERATION(Accept), OPERATION(Reject), OPERATION(CloseModal)});
}

}
