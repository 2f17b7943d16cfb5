#pragma once

#include "engine/base/guid.h"
#include "net/meta/protocol/chat_events.h"
#include "screens/names.h"
#include "ui/views/i_initializable.h"

namespace Lib::Engine
{
class Sprite;
}

namespace App::Client::Meta::Views::Chat
{

struct ChatItemModel
{
    Ref<Lib::Engine::Sprite> Icon; // of the sender
    std::string Name;
    std::string Text;
    Lib::Engine::Guid Uuid;
    std::string PublicCode;
};

ChatItemModel ToModel(const Api::Protocol::Message::WebSocket::ChatMessageEvent& message);

// A message of the chat. A tap on another player's opens a menu: his profile, or an offer of friendship.
class ChatItemView final : public SceneBehaviour, public UI::IInitializable<ChatItemModel>
{
public:
    void Init(const ChatItemModel& model) override;
    void SetAlpha(float alpha);

    void SetContextMenuShown(bool isShown);
    void ToggleContextMenu();

    static void Describe(TypeBuilder<ChatItemView>& type);

private:
    void OnCreated() override;
    bool HasMenu() const;
    void ShowProfile();
    void AddFriend();

    Ref<Image> _icon;
    Ref<TextLabel> _nameText;
    Ref<TextLabel> _messageText;
    Ref<SceneNode> _buttonsPopup;
    Ref<Button> _profileButton;
    Ref<Button> _addFriendButton;
    Ref<CanvasGroup> _canvasGroup;

    Lib::Engine::Guid _userId;
    std::string _publicCode;
};

}
