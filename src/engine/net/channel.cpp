/*
 * Keeps one topic joined over a socket that may come and go. Join and every later attempt pass
 * through Rejoin, whose outcome reaches EndJoin as a reply or a time-out; a failure arms a timer
 * that calls Rejoin again. Enter ends the previous state by dropping its unanswered pushes and its
 * timer, so what belongs to the new state must be set after it.
 */
#include "engine/net/channel.h"

#include "engine/net/channel_socket.h"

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
    // Rejoin acts only on a failed channel. If the socket is not open yet, the channel stays in
    // this state until the socket opens and calls Rejoin.
    _state = ChannelState::Failed;
    Rejoin();
}

void Channel::Push(std::string event, JsonValue payload, ReplyHandler onReply)
{
    auto socket = _socket.lock();
    if (!socket || _state != ChannelState::Joined)
        return;

    auto reference = socket->NewReference();
    _pushes[reference] = std::move(onReply);
    socket->Send({_joinReference, reference, _topic, std::move(event), std::move(payload)});
}

void Channel::Leave()
{
    // The leave message needs the join reference, which Enter clears.
    SendLeave();
    Enter(ChannelState::Closed);
    _onJoinReply = nullptr;
}

void Channel::Receive(const ChannelMessage& message)
{
    // A message without a join reference is let through; one that names another join is dropped.
    if (!_joinReference || (message.JoinReference && message.JoinReference != _joinReference))
        return;

    if (message.Event == ChannelEvents::Reply)
    {
        // The join was sent with its join reference as its own reference too, so its reply repeats
        // that. Other replies take their handler out of the map before calling it, so it runs once
        // and may itself push or leave.
        if (message.Reference == _joinReference && _state == ChannelState::Joining)
            EndJoin(message.AsReply());
        else if (auto push = _pushes.extract(message.Reference.value_or("")); push && push.mapped())
            push.mapped()(message.AsReply());
        return;
    }

    // The state changes first, so listeners already see the channel as failed or closed.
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

    // This comes before the next two lines because it would reset the new reference and stop the
    // new timer.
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
    // Without an open socket no timer is needed, since the next connection calls Rejoin.
    if (auto socket = _socket.lock(); socket && socket->State() == SocketState::Open)
        _stateTimer = socket->StartTimer(socket->_options.RejoinInterval, {this, &Channel::Rejoin});
}

void Channel::Enter(ChannelState state)
{
    _state = state;
    _pushes.clear();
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

void Channel::OnJoinTimeout()
{
    // the server may still get to it
    SendLeave();
    EndJoin({ReplyStatus::Timeout});
}

void Channel::EndJoin(const ChannelReply& reply)
{
    // The state is set before the handler runs, so a handler that hears Ok can push at once.
    if (reply.Status == ReplyStatus::Ok)
        Enter(ChannelState::Joined);
    else
        Fail();

    if (_onJoinReply)
        _onJoinReply(reply);
}

}
