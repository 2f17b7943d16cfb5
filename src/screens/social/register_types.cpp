/*
 * Enters the scene components of contacts, friends, squads and the chat in the type table, one
 * call for each type.
 */
#include "screens/social/register_types.h"

#include "engine/describe/type_builder.h"
#include "screens/social/chat/chat_presenter.h"
#include "screens/social/chat/mini_chat_presenter.h"
#include "screens/social/chat/test_chatter.h"
#include "screens/social/contact_view.h"
#include "screens/social/friends/contact_news_presenter.h"
#include "screens/social/friends/meta_friends_presenter.h"
#include "screens/social/squads/squad_error_popup_queue.h"
#include "screens/social/squads/squad_invitation_modal_view.h"
#include "screens/social/squads/squad_invite_presenter.h"

namespace App::Client::Meta::Views
{

void RegisterSocialTypes(Lib::Engine::TypeTable& types)
{
    // It stands apart from the groups because it is shared: the squad invitation shows its inviter
    // with it, for one.
    types.Add<ContactView>();

    types.Add<Friends::FriendsElementView>();
    types.Add<Friends::FriendsScrollAdapter>();
    types.Add<Friends::MetaFriendsTapView>();
    types.Add<Friends::FriendsListView>();
    types.Add<Friends::MetaFriendsPresenter>();
    types.Add<Friends::ContactNewsPresenter>();

    // Only components are entered. SquadErrorPopupQueueModel, for example, is missing on purpose
    // of its kind: it is a plain object that its presenter makes with make_shared.
    types.Add<Squads::SquadInvitationModalView>();
    types.Add<Squads::SquadInvitePresenter>();
    types.Add<Squads::SquadErrorPopupQueuePresenter>();

    types.Add<Chat::ChatItemView>();
    types.Add<Chat::ChatScrollAdapter>();
    types.Add<Chat::ChatPresenter>();
    types.Add<Chat::MiniChatPresenter>();
    types.Add<Chat::TestChatter>();
}

}
