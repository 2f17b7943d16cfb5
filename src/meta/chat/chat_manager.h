#pragma once

#include "core/bus/unsubscriber.h"
#include "meta/pushes.h"
#include "net/meta/channels/abstract_event_piped_channel_service.h"
#include "net/meta/protocol/chat_events.h"

namespace Mechanic::Chat
{

using Meta::Pushes::ChatMessageEvent;
using Meta::Pushes::ChatMessageEventWithHistory;

struct ChatSendCommand
{
    std::string MessageContent;
};

// The server hasn't taken a line of his, as when he writes too fast.
struct ChatRefusedMessage
{};

class ChatChannelService final : public Lib::Net::Channel::AbstractEventPipedChannelService<ChatMessageEvent>
{
public:
    const std::string Region;

    ChatChannelService(std::shared_ptr<Lib::Net::Channel::IChannelClient> channelClient,
                       Lib::Engine::Subject<ChatMessageEvent> eventSubject, std::string region);

    std::string RoomName() const override { return "chat:region:" + Region; }
    void SendMessage(const std::string& message);

    // The server turns out to have that line.
    void EndSending(const std::string& message);

private:
    Lib::Engine::Stream<ChatMessageEvent> ObserveEvents(const std::shared_ptr<Lib::Engine::Channel>& channel) override;
};

// The chat of the player's region. What he hasn't seen of the history that comes with each join is passed on like new
// messages. What he writes before his region is known is dropped.
class ChatManager final : public Lib::Net::Channel::IChannelClientRecreationListener, public Lib::Engine::Disposable
{
public:
    static constexpr std::size_t HistoryLength = 50;

    // Each region counts once: after A, B, A the chat stays on B. The empty one is none.
    ChatManager(std::shared_ptr<Lib::Net::Channel::IChannelClient> client,
                const Lib::Engine::Stream<std::string>& region);

    const Lib::Engine::Stream<ChatMessageEvent>& Channel() const { return _subject; }
    // begins with the latest messages
    const Lib::Engine::Stream<ChatMessageEventWithHistory>& ChannelWithHistory() const { return _channelWithHistory; }

    void Join(const std::string& region);
    bool IsSameRegionAsChannel(const std::string& region) const { return region == _region; }
    void RecreateChannelServices(std::shared_ptr<Lib::Net::Channel::IChannelClient> newChannelClient) override;
    void Dispose() override;

private:
    void SetRegion(const std::string& newRegion);
    void StartChatService();
    void ShutDownService();
    void OnJoined(const Meta::Pushes::ChatJoinResponse& reply);
    void OnChatSentCommand(const ChatSendCommand& command);

    std::shared_ptr<Lib::Net::Channel::IChannelClient> _client;
    std::unique_ptr<ChatChannelService> _chatChannelService;
    const Lib::Engine::Subject<ChatMessageEvent> _subject;
    const Lib::Engine::ReplaySubject<ChatMessageEventWithHistory> _channelWithHistory{HistoryLength};
    Lib::Basis::Unsubscriber _unsubscriber;
    std::string _region;
};

}
