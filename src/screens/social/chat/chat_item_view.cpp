#include "screens/social/chat/chat_item_view.h"

#include "app/client/client_app.h"
#include "config/game_config/game_config.h"
#include "config/meta/player_icon_config.h"
#include "engine/describe/type_builder.h"
#include "engine/ui/canvas/canvas_group.h"
#include "engine/ui/controls/button.h"
#include "engine/ui/graphics/image.h"
#include "engine/ui/text/inert.h"
#include "meta/friends/friends_messages.h"
#include "screens/meta_access.h"
#include "screens/view_parts.h"
#include "telemetry/client/client_statistics_emitter_facade.h"

namespace App::Client::Meta::Views::Chat
{

using namespace Mechanic::Friends::Messages;

ChatItemModel ToModel(const Api::Protocol::Message::WebSocket::ChatMessageEvent& message)
{
    auto& sender = message.Sender;
    return {
        .Icon = CurrentConfig().PlayerIconConfig->GetIcon(sender.MetaData ? &*sender.MetaData : nullptr),
        .Name = sender.MetaData ? sender.MetaData->Name : "",
        .Text = message.Text,
        .Uuid = sender.Uuid,
        .PublicCode = sender.PublicCode,
    };
}

void ChatItemView::OnCreated()
{
    _profileButton->OnClick().Add({this, &ChatItemView::ShowProfile});
    _addFriendButton->OnClick().Add({this, &ChatItemView::AddFriend});
}

void ChatItemView::Init(const ChatItemModel& model)
{
    _icon->SetSprite(model.Icon);
    WriteValue(_nameText, model.Name);
    WriteValue(_messageText, Lib::Engine::Inert(model.Text));
    _userId = model.Uuid;
    _publicCode = model.PublicCode;
    SetAlpha(1);
}

void ChatItemView::SetAlpha(float alpha) { _canvasGroup->SetAlpha(alpha); }

void ChatItemView::SetContextMenuShown(bool isShown) { _buttonsPopup->SetActive(isShown); }

void ChatItemView::ToggleContextMenu() { SetContextMenuShown(HasMenu() && !_buttonsPopup->IsActive()); }

// who tests other battle rules fights alone, and nobody befriends himself
bool ChatItemView::HasMenu() const
{
    auto& app = ClientApp::Instance();
    return !app.ABTestingFlags().HasAnyHardBattleFlag() && _userId != app.ProfileGuid();
}

void ChatItemView::ShowProfile()
{
    SetContextMenuShown(false);
    PublishMessage<ShowCharacterProfileMessage>({_userId});
}

void ChatItemView::AddFriend()
{
    SetContextMenuShown(false);
    ClientApp::Instance().ClientStatistics().ButtonClick("FriendsList_RequestFriendship", _userId.ToString());
    PublishMessage<OfferFriendshipMessage>({_publicCode, FriendsRequestType::FromChat});
}

void ChatItemView::Describe(TypeBuilder<ChatItemView>& type)
{
    type.Define<SceneBehaviour>({
        FIELD(_icon, .Required = true),
        FIELD(_nameText, .Required = true),
        FIELD(_messageText, .Required = true),
        FIELD(_buttonsPopup, .Required = true),
        FIELD(_profileButton, .Required = true),
        FIELD(_addFriendButton, .Required = true),
        FIELD(_canvasGroup, .Required = true),
    });
}

}
