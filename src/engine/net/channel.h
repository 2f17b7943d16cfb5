#pragma once

#include "engine/base/event_list.h"
#include "engine/base/receiver.h"
#include "engine/net/channel_message.h"

#include <cstdint>
#include <map>
#include <memory>
#include <optional>
#include <string>

namespace Lib::Engine
{

class ChannelSocket;

enum class ChannelState
{
    Closed, // not yet joined, left, or closed by the server
    Joining,
    Joined,
    Failed, // joins again after the rejoin interval, or with the next connection
};

// One topic of a ChannelSocket, which makes it. Without that socket it does nothing. Any handler may drop either.
class Channel final : public Receiver
{
public:
    using ReplyHandler = Delegate<void(const ChannelReply&)>;

    Channel(std::weak_ptr<ChannelSocket> socket, std::string topic);
    ~Channel() { Leave(); }

    const std::string& Topic() const { return _topic; }
    ChannelState State() const { return _state; }

    // The handler hears the outcome of this join and of every rejoin. On a channel that is not closed this is an
    // InvalidOperationError.
    void Join(ReplyHandler onReply = {});

    // Only on a joined channel. The handler hears the reply, unless this join ends before.
    void Push(std::string event, JsonValue payload, ReplyHandler onReply = {});

    // After this no handler of the join or of an earlier push is called.
    void Leave();

    // The listeners of an event, also of ChannelEvents::Close and Error. Messages for an older join reach none.
    EventList<const ChannelMessage&>& On(const std::string& event) { return _bindings[event]; }

private:
    friend class ChannelSocket;

    void Receive(const ChannelMessage& message);
    void Rejoin();
    void Fail();

    void Enter(ChannelState state);
    void SendLeave();
    void OnJoinTimeout();
    void EndJoin(const ChannelReply& reply);

    const std::weak_ptr<ChannelSocket> _socket;
    const std::string _topic;
    ChannelState _state = ChannelState::Closed;

    std::optional<std::string> _joinReference; // while joining or joined
    ReplyHandler _onJoinReply;
    std::uint32_t _stateTimer = 0; // the join's time-out, or the wait for the rejoin

    std::map<std::string, ReplyHandler> _pushes; // unanswered ones of this join, by reference
    std::map<std::string, EventList<const ChannelMessage&>> _bindings;
};

}
