#include "net/meta/channels/abstract_channel_service.h"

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
    ShutDown();
    _channelClient = std::move(newChannelClient);
    Start();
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
    _joined = true;
    SendWaitingPushes();
    if (_onJoined)
        _onJoined(reply.Response);
}

void AbstractChannelService::SendWithHandler(std::string eventName, Payload payload, ChannelExt::ReplyHandler onReply)
{
    for (auto& member : payload)
        if (std::ranges::count(payload, member.Name, &JsonMember::Name) > 1)
            throw ArgumentError("A payload names " + member.Name + " twice.", "payload");

    _waitingPushes.push_back({std::move(eventName), std::move(payload), std::move(onReply)});
    if (_joined)
        SendWaitingPushes();
}

void AbstractChannelService::SendWaitingPushes()
{
    for (auto& push : std::exchange(_waitingPushes, {}))
        _privateChannel->Push(std::move(push.EventName), std::move(push.Members), std::move(push.OnReply));
}

void AbstractChannelService::Leave()
{
    _starting.Stop();
    _joined = false;
    if (auto channel = std::exchange(_privateChannel, nullptr))
        channel->Leave();
}

}
