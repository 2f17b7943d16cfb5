#pragma once

#include "engine/loop/fiber.h"
#include "net/meta/channels/channel_ext.h"
#include "net/meta/channels/i_channel_client.h"

#include <memory>
#include <string>

namespace Lib::Net::Channel
{

// The base of whoever follows one topic. The same object lives through shut-downs and new clients; its end leaves the
// topic.
class AbstractChannelService : public IChannelClientRecreationListener
{
public:
    using Payload = ChannelExt::Payload;

    explicit AbstractChannelService(std::shared_ptr<IChannelClient> channelClient);
    ~AbstractChannelService() override { _starting.Stop(); }

    // Joins as soon as the client is connected. Only the latest start counts.
    void Start() { StartWith({}); }

    // The same; the callback gets the server's answer to the join, and to every rejoin.
    template <class TResponse>
    void StartWithResponse(Engine::Delegate<void(const TResponse&)> onResponse)
    {
        StartWith([onResponse](const Engine::JsonValue& response) {
            if (auto record = ChannelExt::Read<TResponse>(response, Engine::ChannelEvents::Join))
                onResponse(*record);
        });
    }

    // the same with the answer as it came
    using JoinHandler = Engine::Delegate<void(const Engine::JsonValue&)>;
    void StartWith(JoinHandler onJoined);

    // For what the player does: it waits in the client's outbox until it is answered, however long that takes. A member
    // name that is given twice is an ArgumentError. An error reply is logged.
    void Send(const std::string& eventName, Payload payload = {})
    {
        SendWithHandler(eventName, std::move(payload), ChannelExt::LogErrorReply(eventName));
    }

    // The same, but an error reply is published on the bus.
    template <class TErrorMessage>
    void SendWithErrorEvent(const std::string& eventName, Payload payload = {})
    {
        SendWithHandler(eventName, std::move(payload), ChannelExt::PublishError<TErrorMessage>(eventName));
    }

    // The same, but each reply is. When it is sent again because an answer got lost, this error says that all is well.
    template <class T, class TErrorMessage>
    void SendWithResponseEvent(const std::string& eventName, Payload payload = {}, std::int32_t errorWhenDone = 0)
    {
        SendWithHandler(eventName, std::move(payload), ChannelExt::PublishReply<T, TErrorMessage>(eventName),
                        errorWhenDone);
    }

    void ShutDown();

    // starts again as it was started before
    void RecreateChannelServices(std::shared_ptr<IChannelClient> newChannelClient) override;

    // the topic, asked anew for each start
    virtual std::string RoomName() const = 0;

protected:
    void SendWithHandler(std::string eventName, Payload payload, ChannelExt::ReplyHandler onReply,
                         std::int32_t errorWhenDone = 0);

    Outbox& Pushes() const { return *_channelClient->Pushes; }

    // none before the client is connected
    const std::shared_ptr<Engine::Channel>& PrivateChannel() const { return _privateChannel; }

    // right after the join has been sent
    virtual void Init(const std::shared_ptr<Engine::Channel>& channel) = 0;

    virtual void OnBeforeShutDown() {}

private:
    Engine::Fiber JoinWhenConnected();
    void OnJoinReply(const Engine::ChannelReply& reply);
    void SendPushes();
    void Leave();

    std::shared_ptr<IChannelClient> _channelClient;
    std::shared_ptr<Engine::Channel> _privateChannel;
    Engine::FiberHandle _starting;
    JoinHandler _onJoined;
};

}
