#include "meta/chat/chat_manager.h"

#include "net/meta/login/token_data.h"

#include <algorithm>
#include <span>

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

static ChatChannelService::Payload MembersOf(const std::string& message) { return {{"text", message}}; }

void ChatChannelService::SendMessage(const std::string& message)
{
    SendWithHandler("send_message", MembersOf(message), [](const ChannelReply& reply) {
        if (reply.Status == ReplyStatus::Error)
            Lib::Basis::MessagePubSub::Instance().Publish<ChatRefusedMessage>({});
    });
}

void ChatChannelService::EndSending(const std::string& message)
{
    const JsonValue members = MembersOf(message);
    Pushes().Withdraw(RoomName(), [&](auto& push) { return push.Members == members; });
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
    if (_chatChannelService)
        _chatChannelService->RecreateChannelServices(_client);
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

// how many of the first lines he has seen: what he saw last is where the server's history begins
static std::size_t CountSeen(std::span<const ChatMessageEvent> history, std::span<const ChatMessageEvent> seen)
{
    const auto isSame = [](auto& one, auto& other) {
        return one.Text == other.Text && one.Sender.Uuid == other.Sender.Uuid;
    };
    auto count = std::min(history.size(), seen.size());
    while (!std::ranges::equal(history.first(count), seen.last(count), isSame))
        --count;
    return count;
}

void ChatManager::OnJoined(const ChatJoinResponse& reply)
{
    std::vector<ChatMessageEvent> seen;
    _channelWithHistory.Subscribe([&](auto& message) { seen.push_back(message.Event); })->Dispose();

    auto history = std::span(reply.LastMessages);
    history = history.last(std::min(history.size(), HistoryLength));
    const auto unseen = history.subspan(CountSeen(history, seen));

    // his own have arrived, though not the answers to them
    for (auto& message : unseen)
        if (message.Sender.Uuid == Lib::Net::Http::TokenData::Instance()->UserId)
            _chatChannelService->EndSending(message.Text);

    for (const auto subject = _subject; auto message : unseen)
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
