#pragma once

#include "screens/social/chat/chat_scroll_adapter.h"
#include "ui/modals/modal_view.h"

namespace Lib::Engine
{
class Button;
class InputField;
enum class Key : std::uint8_t;
}

namespace App::Client::Meta::Views::Chat
{

class ChatModalSetting final : public UI::ModalWindows::ModalSetting
{
    std::string BlueprintName() const override { return "ChatView"; }
};

// The chat of the player's region. It begins with the latest messages at each opening.
class ChatPresenter final : public SceneBehaviour
{
public:
    // one of nothing but blanks and line breaks is not sent
    void Send(const std::string& text);
    static bool IsEmptyMessage(std::string_view text);

    static void Describe(TypeBuilder<ChatPresenter>& type);

private:
    void OnEnabled() override;
    void OnDisabled() override;

    Fiber ShowMessages();
    Fiber BeginTyping();
    void TakeEndKey(Lib::Engine::Key key);
    void ReportTyping(const std::string&);
    void Hide();

    Ref<ChatScrollAdapter> _scrollAdapter;
    Ref<Lib::Engine::InputField> _input;
    Ref<Lib::Engine::Button> _sendButton;
    Unsubscriber _unsubscriber;
    bool _isWaitedFor = false; // by a window
};

}
