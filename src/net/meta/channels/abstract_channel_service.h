#pragma once

#include "engine/loop/fiber.h"
#include "net/meta/channels/channel_ext.h"
#include "net/meta/channels/i_channel_client.h"

#include <memory>
#include <string>
#include <vector>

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

    // Pushes leave in order once the service has joined, however long that takes. A member name that is given twice
    // is an ArgumentError. An error reply is logged.
    void Send(const std::string& eventName, Payload payload = {})
    {
        SendWithHandler(eventName, std::move(payload), ChannelExt::LogErrorReply(eventName));
    }

    // The same, but the reply is published on the bus.
    template <class T, class TErrorMessage>
    void SendWithResponseEvent(const std::string& eventName, Payload payload = {})
    {
        SendWithHandler(eventName, std::move(payload), ChannelExt::PublishReply<T, TErrorMessage>(eventName));
    }

    void ShutDown();

    // starts again with Start, whichever way it was started before
    void RecreateChannelServices(std::shared_ptr<IChannelClient> newChannelClient) override;

    // the topic, asked anew for each start
    virtual std::string RoomName() const = 0;

protected:
    using JoinHandler = Engine::Delegate<void(const Engine::JsonValue&)>;

    void StartWith(JoinHandler onJoined);
    void SendWithHandler(std::string eventName, Payload payload, ChannelExt::ReplyHandler onReply);

    // right after the join has been sent
    virtual void Init(const std::shared_ptr<Engine::Channel>& channel) = 0;

    virtual void OnBeforeShutDown() {}

private:
    struct WaitingPush
    {
        std::string EventName;
        Payload Members;
        ChannelExt::ReplyHandler OnReply;
    };

    Engine::Fiber JoinWhenConnected();
    void OnJoinReply(const Engine::ChannelReply& reply);
    void SendWaitingPushes();
    void Leave();

    std::shared_ptr<IChannelClient> _channelClient;
    std::shared_ptr<Engine::Channel> _privateChannel;
    Engine::FiberHandle _starting;
    JoinHandler _onJoined;
    bool _joined = false;
    std::vector<WaitingPush> _waitingPushes;
};

}
