#include "screens/social/chat/mini_chat_presenter.h"

#include "app/client/client_app.h"
#include "battle/foundation/audio/audio_data.h"
#include "battle/foundation/audio/audio_key.h"
#include "engine/describe/type_builder.h"
#include "engine/ui/canvas/canvas_group.h"
#include "engine/ui/text/inert.h"
#include "meta/chat/chat_manager.h"
#include "screens/meta_access.h"
#include "screens/social/chat/chat_messages.h"
#include "screens/social/chat/chat_presenter.h"
#include "screens/view_parts.h"

namespace App::Client::Meta::Views::Chat
{

using Api::Protocol::Message::WebSocket::ChatMessageEvent;
using Lib::Engine::Inert;

void MiniChatPresenter::OnCreated() { WriteValue(_text, ""); }

void MiniChatPresenter::OnEnabled()
{
    auto& windows = UI::ModalWindows::ModalManager::Instance();
    _canvasGroup->SetAlpha(windows.HasSettingShownOrInQueue<ChatModalSetting>() ? 0 : 1);

    ShowLatest();
    const Lib::Engine::Delegate<void(const ChatMessageEvent&)> onMessage(this, &MiniChatPresenter::SetMessage);
    _unsubscriber.Add(MetaFacade::Current().GetObservable<ChatMessageEvent>().Subscribe(onMessage));
    HearMessage<ChatShowMessage>([group = _canvasGroup](auto&) { group->SetAlpha(0); }, _unsubscriber);
    HearMessage<ChatHideMessage>([group = _canvasGroup](auto&) { group->SetAlpha(1); }, _unsubscriber);
}

// It may have come while the player was on another screen.
void MiniChatPresenter::ShowLatest()
{
    std::optional<ChatMessageEvent> latest;
    MetaFacade::Current()
        .GetObservable<Mechanic::Chat::ChatMessageEventWithHistory>()
        .Subscribe([&](auto& message) { latest = message.Event; })
        ->Dispose();
    if (!latest)
        return;
    latest->IsHistory = true;
    SetMessage(*latest);
}

void MiniChatPresenter::SetMessage(const ChatMessageEvent& message)
{
    const auto name = message.Sender.MetaData ? message.Sender.MetaData->Name : "";
    WriteValue(_text, Inert(name) + ": <color=\"white\">" + Inert(message.Text));
    ShowPart(_hint, false);
    if (_messageSound && !message.IsHistory && message.Sender.Uuid != ClientApp::Instance().ProfileGuid())
        _messageSound->GetAudioData().Play();
}

void MiniChatPresenter::OpenChat() { UI::ModalWindows::ShowModal<ChatModalSetting>(); }

void MiniChatPresenter::Describe(TypeBuilder<MiniChatPresenter>& type)
{
    type.Define<SceneBehaviour>({
        FIELD(_text, .Required = true),
        FIELD(_hint),
        FIELD(_messageSound),
        FIELD(_canvasGroup, .Required = true),
    });
    type.Operations({OPERATION(OpenChat)});
}

}
