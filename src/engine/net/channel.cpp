#include "engine/net/channel.h"

#include "engine/net/channel_socket.h"

#include <algorithm>

namespace Lib::Engine
{

Channel::Channel(std::weak_ptr<ChannelSocket> socket, std::string topic)
    : _socket(std::move(socket)),
      _topic(std::move(topic))
{}

void Channel::Join(ReplyHandler onReply)
{
    if (_state != ChannelState::Closed)
        throw InvalidOperationError("The channel " + _topic + " is joined already.");
    _onJoinReply = std::move(onReply);
    _state = ChannelState::Failed;
    Rejoin();
}

void Channel::Push(std::string event, JsonValue payload, ReplyHandler onReply)
{
    auto socket = _socket.lock();
    if (!socket)
        return;

    auto reference = socket->NewReference();
    Delegate<void(const std::string&, const ChannelReply&)> end(this, &Channel::EndPush);
    auto timer = socket->StartTimer(socket->_options.ReplyTimeout, [=] { end(reference, {ReplyStatus::Timeout}); });
    _pushes.push_back({reference, ChannelMessage{{}, reference, _topic, std::move(event), std::move(payload)},
                       std::move(onReply), timer});
    if (_state == ChannelState::Joined)
        SendWaitingPushes();
}

void Channel::Leave()
{
    SendLeave();
    Enter(ChannelState::Closed);
    if (auto socket = _socket.lock())
        for (auto& push : _pushes)
            socket->StopTimer(push.Timer);
    _pushes.clear();
    _onJoinReply = nullptr;
}

void Channel::Receive(const ChannelMessage& message)
{
    if (!_joinReference || (message.JoinReference && message.JoinReference != _joinReference))
        return;

    if (message.Event == ChannelEvents::Reply)
    {
        if (message.Reference == _joinReference && _state == ChannelState::Joining)
            EndJoin(message.AsReply());
        else if (message.Reference)
            EndPush(*message.Reference, message.AsReply());
        return;
    }

    if (message.Event == ChannelEvents::Error)
        Fail();
    else if (message.Event == ChannelEvents::Close)
        Enter(ChannelState::Closed);

    if (auto listeners = _bindings.find(message.Event); listeners != _bindings.end())
        listeners->second.Raise(message);
}

void Channel::Rejoin()
{
    auto socket = _socket.lock();
    if (_state != ChannelState::Failed || !socket || socket->State() != SocketState::Open)
        return;

    Enter(ChannelState::Joining);
    _joinReference = socket->NewReference();
    _stateTimer = socket->StartTimer(socket->_options.ReplyTimeout, {this, &Channel::OnJoinTimeout});
    socket->Send({_joinReference, _joinReference, _topic, ChannelEvents::Join});
}

void Channel::Fail()
{
    if (_state == ChannelState::Closed)
        return;
    Enter(ChannelState::Failed);
    if (auto socket = _socket.lock(); socket && socket->State() == SocketState::Open)
        _stateTimer = socket->StartTimer(socket->_options.RejoinInterval, {this, &Channel::Rejoin});
}

void Channel::Enter(ChannelState state)
{
    _state = state;
    if (state != ChannelState::Joined)
        _joinReference.reset();
    if (auto socket = _socket.lock())
        socket->StopTimer(_stateTimer);
}

void Channel::SendLeave()
{
    if (auto socket = _socket.lock(); socket && _joinReference)
        socket->Send({_joinReference, socket->NewReference(), _topic, ChannelEvents::Leave});
}

void Channel::SendWaitingPushes()
{
    auto socket = _socket.lock();
    for (auto& push : _pushes)
    {
        if (auto message = std::exchange(push.Unsent, std::nullopt); message && socket)
        {
            message->JoinReference = _joinReference;
            socket->Send(*message);
        }
    }
}

void Channel::OnJoinTimeout()
{
    // the server may still get to it
    SendLeave();
    EndJoin({ReplyStatus::Timeout});
}

void Channel::EndJoin(const ChannelReply& reply)
{
    if (reply.Status == ReplyStatus::Ok)
    {
        Enter(ChannelState::Joined);
        SendWaitingPushes();
    }
    else
        Fail();

    if (_onJoinReply)
        _onJoinReply(reply);
}

void Channel::EndPush(const std::string& reference, const ChannelReply& reply)
{
    auto found = std::ranges::find(_pushes, reference, &PendingPush::Reference);
    if (found == _pushes.end())
        return;

    auto push = std::move(*found);
    _pushes.erase(found);
    if (auto socket = _socket.lock())
        socket->StopTimer(push.Timer);
    if (push.OnReply)
        push.OnReply(reply);
}

}
