/*
 * Runs the life of one websocket connection and shares it among channels. Connect starts it,
 * OnOpened begins the heartbeat and lets failed channels rejoin, and OnReceived hands each message
 * to the channels of its topic. An end reported by the websocket or found by Beat goes through
 * OnEnded, which drops the connection before it raises events. Channels are held weakly, so each
 * use has to lock them first.
 */
#include "engine/net/channel_socket.h"

#include "engine/loop/guard.h"
#include "engine/net/channel.h"
#include "engine/net/http_message.h"
#include "engine/net/web_socket.h"

namespace Lib::Engine
{

ChannelSocket::ChannelSocket(ChannelSocketOptions options) : _options(std::move(options)) {}

ChannelSocket::~ChannelSocket() { StopTimer(_heartbeatTimer); }

void ChannelSocket::Connect(const std::string& url, const Parameters& parameters)
{
    // This also puts joining and joined channels into the failed state, from which OnOpened makes
    // them join again.
    DropConnection();

    auto address = url + "/websocket";
    // The first parameter gets '?' and the later ones '&': a=1 and b=2 give "?a=1&b=2".
    for (char separator = '?'; auto& [name, value] : parameters)
        address += std::exchange(separator, '&') + PercentEncoded(name) + '=' + PercentEncoded(value);

    _state = SocketState::Connecting;
    _connection = WebSocket::Connect(std::move(address));
    _connection->Opened.Add({this, &ChannelSocket::OnOpened});
    _connection->Received.Add({this, &ChannelSocket::OnReceived});
    _connection->Ended.Add({this, &ChannelSocket::OnEnded});
}

void ChannelSocket::Disconnect()
{
    if (!_connection)
        return;
    // OnEnded reads this state to tell a requested end from a failure. The connection itself is
    // kept until then.
    _state = SocketState::Closing;
    StopTimer(_heartbeatTimer);
    _connection->Close();
}

std::shared_ptr<Channel> ChannelSocket::MakeChannel(std::string topic)
{
    auto channel = std::make_shared<Channel>(weak_from_this(), std::move(topic));
    std::erase_if(_channels, [](auto& known) { return known.expired(); });
    _channels.push_back(channel);
    return channel;
}

void ChannelSocket::Send(const ChannelMessage& message)
{
    if (_state == SocketState::Open)
        _connection->Send(message.ToText());
}

std::uint32_t ChannelSocket::StartTimer(TimeSpan delay, const Delegate<void()>& action) const
{
    return _options.Executor.Execute ? _options.Executor.Execute(action, delay) : 0;
}

void ChannelSocket::StopTimer(std::uint32_t& timer) const
{
    // 0 means no timer. The caller's variable is zeroed as well, so stopping twice cancels once.
    if (timer != 0)
        _options.Executor.Cancel(std::exchange(timer, 0));
}

void ChannelSocket::OnOpened()
{
    if (_state != SocketState::Connecting)
        return;
    _state = SocketState::Open;
    _heartbeatTimer = StartTimer(_options.HeartbeatInterval, {this, &ChannelSocket::Beat});
    // Runs after the state is Open, since Rejoin and Send do nothing before that. Channels that
    // were never joined or have left stay closed.
    for (auto& known : _channels)
        if (auto channel = known.lock())
            channel->Rejoin();
    Opened.Raise();
}

static std::optional<ChannelMessage> ReadMessage(const std::string& text)
{
    try
    {
        return ChannelMessage::Parse(text);
    }
    catch (const FormatError&)
    {
        // the parser's reason would quote the text, which may be private
        EngineLog::Error("A channel message of {0} bytes cannot be read and was skipped", text.size());
        return {};
    }
}

void ChannelSocket::OnReceived(const std::string& text)
{
    auto message = _state == SocketState::Open ? ReadMessage(text) : std::nullopt;
    if (!message)
        return;

    if (message->Topic == ChannelEvents::HeartbeatTopic && message->Reference == _unansweredHeartbeat)
        return _unansweredHeartbeat.reset();

    // a copy, since listeners may make channels, or drop them and this socket
    for (auto channels = _channels; auto& known : channels)
        if (auto channel = known.lock(); channel && channel->Topic() == message->Topic)
            Guard(nullptr, [&] { channel->Receive(*message); });
}

void ChannelSocket::OnEnded(const WebSocketEnd& end)
{
    // A listener of Failed may drop the last outside reference, and Closed is still to be raised.
    auto self = shared_from_this();
    // Read before DropConnection, which overwrites the state.
    const bool wasAskedFor = _state == SocketState::Closing;
    DropConnection();

    if (!wasAskedFor)
        Failed.Raise(end.Failure.empty() ? Format("Closed by the server with code {0}", end.Code) : end.Failure);
    Closed.Raise(end.Code, end.Reason);
}

void ChannelSocket::Beat()
{
    // With an interval of 30 seconds, the beat sent at 30 must be answered by the one at 60, or
    // the connection ends there.
    if (_unansweredHeartbeat)
        return OnEnded({.Failure = "The heartbeat was not answered"});

    _unansweredHeartbeat = NewReference();
    Send({{}, _unansweredHeartbeat, ChannelEvents::HeartbeatTopic, ChannelEvents::Heartbeat});
    _heartbeatTimer = StartTimer(_options.HeartbeatInterval, {this, &ChannelSocket::Beat});
}

void ChannelSocket::DropConnection()
{
    // Set before the channels fail: they see a socket that is not open and start no rejoin timer.
    _state = SocketState::Closed;
    _connection = nullptr;
    // A heartbeat left over from this connection would make the first beat of the next one report
    // a failure.
    _unansweredHeartbeat.reset();
    StopTimer(_heartbeatTimer);
    for (auto& known : _channels)
        if (auto channel = known.lock())
            channel->Fail();
}

}
