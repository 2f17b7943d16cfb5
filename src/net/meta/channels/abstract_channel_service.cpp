/*
 * Runs the life of one topic's channel: a fiber waits for the connection, acquires the channel,
 * joins it and hands it to Init. Pushes go through the client's outbox, which is flushed after a
 * successful join and after each new push.
 */
#include "net/meta/channels/abstract_channel_service.h"

#include "engine/loop/guard.h"

#include <algorithm>

namespace Lib::Net::Channel
{

using namespace Engine;

AbstractChannelService::AbstractChannelService(std::shared_ptr<IChannelClient> channelClient)
    : _channelClient(std::move(channelClient))
{}

void AbstractChannelService::ShutDown()
{
    OnBeforeShutDown();
    Leave();
}

void AbstractChannelService::RecreateChannelServices(std::shared_ptr<IChannelClient> newChannelClient)
{
    // Must come before the client is swapped, so that the old channel is left and the derived
    // class can let go of it.
    ShutDown();
    _channelClient = std::move(newChannelClient);
    StartWith(_onJoined);
}

void AbstractChannelService::StartWith(JoinHandler onJoined)
{
    Leave();
    _onJoined = std::move(onJoined);
    _starting = StartFiber(ProcessHost(), JoinWhenConnected());
}

Fiber AbstractChannelService::JoinWhenConnected()
{
    co_await Until([&] { return _channelClient->IsConnected(); });
    auto channel = _privateChannel = _channelClient->AcquireChannelExclusively(RoomName());
    channel->Join({this, &AbstractChannelService::OnJoinReply});
    Init(channel);
}

void AbstractChannelService::OnJoinReply(const ChannelReply& reply)
{
    if (reply.Status != ReplyStatus::Ok)
        return;

    // the answer may tell that some of it is done
    Pushes().OnJoined(_privateChannel->Topic());
    // The callback may destroy this service, so the handle is checked before members are touched
    // again. The callback is copied because it may call StartWith, which replaces _onJoined.
    const auto self = Handle();
    if (const auto onJoined = _onJoined)
        Guard(nullptr, [&] { onJoined(reply.Response); });
    if (self.Find())
        SendPushes();
}

void AbstractChannelService::SendWithHandler(std::string eventName, Payload payload, ChannelExt::ReplyHandler onReply,
                                             std::int32_t errorWhenDone)
{
    for (auto& member : payload)
        if (std::ranges::count(payload, member.Name, &JsonMember::Name) > 1)
            throw ArgumentError("A payload names " + member.Name + " twice.", "payload");

    Pushes().Add({RoomName(), std::move(eventName), std::move(payload), std::move(onReply), errorWhenDone});
    SendPushes();
}

void AbstractChannelService::SendPushes()
{
    // Without a channel the push stays in the outbox, and the next successful join sends it.
    if (_privateChannel)
        Pushes().Send(_privateChannel);
}

void AbstractChannelService::Leave()
{
    // Stopping the fiber first keeps a start that is still waiting from joining later.
    _starting.Stop();
    if (auto channel = std::exchange(_privateChannel, nullptr))
        channel->Leave();
}

}
