#pragma once

#include "net/meta/protocol/chat_events.h"
#include "screens/names.h"

namespace App::Client::Meta::Views::Chat
{

// The latest message, in one line. A tap opens the chat, which hides the line meanwhile.
class MiniChatPresenter final : public SceneBehaviour
{
public:
    void SetMessage(const Api::Protocol::Message::WebSocket::ChatMessageEvent& message);
    void OpenChat();

    static void Describe(TypeBuilder<MiniChatPresenter>& type);

private:
    void OnCreated() override;
    void OnEnabled() override;
    void OnDisabled() override { _unsubscriber.UnsubscribeAll(); }
    void ShowLatest();

    Ref<TextLabel> _text;
    Ref<SceneNode> _hint; // until there is a message
    AudioKey* _messageSound = nullptr;
    Ref<CanvasGroup> _canvasGroup;
    Unsubscriber _unsubscriber;
};

}
