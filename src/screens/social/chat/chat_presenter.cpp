#include "screens/social/chat/chat_presenter.h"

#include "app/client/client_app.h"
#include "config/meta/screen_names.h"
#include "engine/describe/type_builder.h"
#include "engine/device/device.h"
#include "engine/ui/controls/button.h"
#include "engine/ui/controls/input_field.h"
#include "engine/ui/controls/pointers.h"
#include "meta/chat/chat_manager.h"
#include "meta/friends/friends_messages.h"
#include "net/meta/channels/outbox.h"
#include "screens/meta_access.h"
#include "screens/social/chat/chat_messages.h"
#include "telemetry/client/client_statistics_emitter_facade.h"

namespace App::Client::Meta::Views::Chat
{

using namespace Lib::Engine;
using Lib::Basis::AddListenerWith;
using Mechanic::Chat::ChatMessageEventWithHistory;
using Mechanic::Friends::Messages::CharacterProfileMessage;

void ChatPresenter::OnEnabled()
{
    ClientApp::Instance().ClientStatistics().ScreenOpen(Statistics::Client::ScreenNames::Meta::CHAT);
    StartFiber(*this, ShowMessages());

    _input->SetContent("");
    // Not at the end of the editing: he may look at the messages, or close the window, in the middle of a line.
    AddListenerWith(_input->OnEndKey(), {this, &ChatPresenter::TakeEndKey}, _unsubscriber);
    AddListenerWith(_sendButton->OnClick(), [this] { Send(_input->Content()); }, _unsubscriber);
    AddListenerWith(_input->OnSelected(), {this, &ChatPresenter::ReportTyping}, _unsubscriber);

    HearMessage<CharacterProfileMessage>([this](auto&) { Hide(); }, _unsubscriber); // it opens behind the window

    // The window that tells that his lines don't arrive waits for this one's end. He may finish the line that he is at.
    _isWaitedFor = false;
    const auto makeRoom = [this](auto&) {
        _isWaitedFor = true;
        if (IsEmptyMessage(_input->Content()))
            Hide();
    };
    HearMessage<Mechanic::Chat::ChatRefusedMessage>(makeRoom, _unsubscriber);
    HearMessage<Lib::Net::Channel::OutboxWaitsMessage>(makeRoom, _unsubscriber);
    PublishMessage<ChatShowMessage>();
    StartFiber(*this, BeginTyping());
}

// He types at once, unless that would cover the messages.
Fiber ChatPresenter::BeginTyping()
{
    if (Device::HasScreenKeyboard)
        co_return;
    co_await NextFrame();
    co_await Until([this] { return _input->TakesInput(); }); // not while the window comes
    Pointers::SetSelected(&_input->Node());
}

void ChatPresenter::OnDisabled()
{
    _unsubscriber.UnsubscribeAll();
    PublishMessage<ChatHideMessage>();
}

Fiber ChatPresenter::ShowMessages()
{
    co_await NextFrame();
    _scrollAdapter->ClearItems();
    const auto add = [this](const ChatMessageEventWithHistory& message) {
        _scrollAdapter->AddItem(ToModel(message.Event));
    };
    _unsubscriber.Add(MetaFacade::Current().GetObservable<ChatMessageEventWithHistory>().Subscribe(add));
    _scrollAdapter->ScrollToLastImmediately();
}

bool ChatPresenter::IsEmptyMessage(std::string_view text) { return text.find_first_not_of(" \n") == text.npos; }

void ChatPresenter::Send(const std::string& text)
{
    StartFiber(*this, BeginTyping());
    if (IsEmptyMessage(text))
        return;
    PublishMessage<Mechanic::Chat::ChatSendCommand>({text});
    _input->SetContent("");
    ClientApp::Instance().ClientStatistics().ChatMessageSent();
    if (_isWaitedFor)
        Hide();
}

void ChatPresenter::TakeEndKey(Key key)
{
    if (key == Key::Enter)
        Send(_input->Content());
    else if (!Device::HasScreenKeyboard) // he didn't ask to be in the field, and would have to press twice
        Hide();
}

void ChatPresenter::ReportTyping(const std::string&)
{
    ClientApp::Instance().ClientStatistics().ButtonClick("Chat_TextPanel", Node().Name());
}

void ChatPresenter::Hide() { Node().FindComponent<UI::ModalWindows::ModalView>()->Hide(); }

void ChatPresenter::Describe(TypeBuilder<ChatPresenter>& type)
{
    type.Define<SceneBehaviour>({FIELD(_scrollAdapter, .Required = true), FIELD(_input, .Required = true),
                                 FIELD(_sendButton, .Required = true)});
    type.Needs<UI::ModalWindows::ModalView>();
}

}
