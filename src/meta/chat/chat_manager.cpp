#include "meta/chat/chat_manager.h"

namespace Mechanic::Chat
{

using namespace Lib::Engine;
using Lib::Net::Channel::IChannelClient;
using Meta::Pushes::ChatJoinResponse;

ChatChannelService::ChatChannelService(std::shared_ptr<IChannelClient> channelClient,
                                       Subject<ChatMessageEvent> eventSubject, std::string region)
    : AbstractEventPipedChannelService(std::move(channelClient), std::move(eventSubject)),
      Region(std::move(region))
{}

void ChatChannelService::SendMessage(const std::string& message)
{
    SendWithHandler("send_message", {{"text", message}}, [](const ChannelReply& reply) {
        if (reply.Status == ReplyStatus::Error)
            Lib::Basis::MessagePubSub::Instance().Publish<ChatRefusedMessage>({});
    });
}

Stream<ChatMessageEvent> ChatChannelService::ObserveEvents(const std::shared_ptr<Channel>& channel)
{
    return Lib::Net::Channel::ChannelExt::Observe<ChatMessageEvent>(channel, "new_message");
}

ChatManager::ChatManager(std::shared_ptr<IChannelClient> client, const Stream<std::string>& region)
    : _client(std::move(client))
{
    AddTo(Lib::Basis::MessagePubSub::Instance().Subscribe<ChatSendCommand>({this, &ChatManager::OnChatSentCommand}),
          _unsubscriber);
    _unsubscriber.Add(region.Distinct().Subscribe(Delegate<void(const std::string&)>(this, &ChatManager::SetRegion)));
    _unsubscriber.Add(_subject.Subscribe(
        [history = _channelWithHistory](const ChatMessageEvent& message) { history.Push({message}); }));
}

void ChatManager::SetRegion(const std::string& newRegion) { Join(newRegion); }

void ChatManager::Join(const std::string& region)
{
    if (!IsSameRegionAsChannel(region))
    {
        _region = region;
        StartChatService();
    }
}

void ChatManager::ShutDownService()
{
    if (_chatChannelService)
        _chatChannelService->ShutDown();
}

void ChatManager::RecreateChannelServices(std::shared_ptr<IChannelClient> newChannelClient)
{
    _client = std::move(newChannelClient);
    StartChatService();
}

void ChatManager::Dispose()
{
    StopReceiving();
    ShutDownService();
    _unsubscriber.UnsubscribeAll();
}

void ChatManager::StartChatService()
{
    ShutDownService();
    _chatChannelService = std::make_unique<ChatChannelService>(_client, _subject, _region);
    _chatChannelService->StartWithResponse<ChatJoinResponse>({this, &ChatManager::OnJoined});
}

void ChatManager::OnJoined(const ChatJoinResponse& reply)
{
    for (const auto subject = _subject; auto message : reply.LastMessages)
    {
        message.IsHistory = true;
        subject.Push(message);
    }
}

void ChatManager::OnChatSentCommand(const ChatSendCommand& command)
{
    if (_chatChannelService)
        _chatChannelService->SendMessage(command.MessageContent);
}

}
