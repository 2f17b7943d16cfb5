#pragma once

#include "engine/base/date_time.h"
#include "engine/base/event_list.h"
#include "engine/base/receiver.h"
#include "engine/net/channel_message.h"

#include <cstdint>
#include <memory>
#include <optional>
#include <string>
#include <utility>
#include <vector>

namespace Lib::Engine
{

class Channel;
class WebSocket;
struct WebSocketEnd;

// The clock of a socket's timers. Execute names the action for Cancel, never with 0.
struct DelayedExecutor
{
    Delegate<std::uint32_t(const Delegate<void()>& action, TimeSpan delay)> Execute;
    Delegate<void(std::uint32_t id)> Cancel;
};

struct ChannelSocketOptions
{
    TimeSpan RejoinInterval = TimeSpan::FromSeconds(2);
    TimeSpan HeartbeatInterval = TimeSpan::FromSeconds(30);
    TimeSpan ReplyTimeout = TimeSpan::FromSeconds(10); // of joins

    // without one no timer ever runs out
    DelayedExecutor Executor{};
};

enum class SocketState
{
    Closed,
    Closing,
    Connecting,
    Open,
};

// The client of the channel protocol: one websocket that carries the channels of many topics. Main thread only; make
// it with make_shared. Any listener may drop it.
//
// - It never reconnects by itself. On a new connection the channels that failed with the old one join again.
// - Every end that nobody asked for is a failure. So is a heartbeat that is unanswered at the next one.
// - A message that can't be read is logged and skipped.
class ChannelSocket final : public Receiver, public std::enable_shared_from_this<ChannelSocket>
{
public:
    using Parameters = std::vector<std::pair<std::string, std::string>>;

    explicit ChannelSocket(ChannelSocketOptions options = {});
    ~ChannelSocket();

    EventList<> Opened;

    // Raised in the state Closed, before Closed. The text holds no parameter of the address.
    EventList<const std::string&> Failed;
    EventList<int, const std::string&> Closed;

    SocketState State() const { return _state; }

    // Connects to url + "/websocket?name=value&...". A connection that exists is replaced, without an event.
    void Connect(const std::string& url, const Parameters& parameters);
    void Disconnect();

    // Not yet joined. It belongs to the caller and leaves its topic when it is dropped.
    std::shared_ptr<Channel> MakeChannel(std::string topic);

private:
    friend class Channel;

    std::string NewReference() { return std::to_string(++_lastReference); }
    void Send(const ChannelMessage& message);
    std::uint32_t StartTimer(TimeSpan delay, const Delegate<void()>& action) const;
    void StopTimer(std::uint32_t& timer) const;

    void OnOpened();
    void OnReceived(const std::string& text);
    void OnEnded(const WebSocketEnd& end);
    void Beat();
    void DropConnection();

    const ChannelSocketOptions _options;
    SocketState _state = SocketState::Closed;
    std::unique_ptr<WebSocket> _connection;
    std::vector<std::weak_ptr<Channel>> _channels;
    std::uint64_t _lastReference = 0;

    std::uint32_t _heartbeatTimer = 0;
    std::optional<std::string> _unansweredHeartbeat;
};

}
