/*
 * Drives a websocket from two sides: the token holder's Authorized event connects it, and a socket
 * error hands over to the delayed retry, which connects again until an opened socket reports
 * success. Disposing the subscriptions cuts both off and also serves as the mark that the client
 * has ended.
 */
#include "net/meta/channels/channel_client.h"

#include "core/logging/debug_logger.h"
#include "engine/net/channel_socket.h"
#include "engine/scene/scenes.h"

namespace Lib::Net::Channel
{

using namespace Engine;
using Utils::FiberDelayedExecutor;

static ChannelSocketOptions SocketOptions(const Ref<FiberDelayedExecutor>& executor)
{
    return {
        .RejoinInterval = TimeSpan::FromMilliseconds(200),
        .HeartbeatInterval = TimeSpan::FromSeconds(3),
        .Executor = {{executor, &FiberDelayedExecutor::Execute}, {executor, &FiberDelayedExecutor::Cancel}},
    };
}

// Members are initialized in the order of their declaration, and the socket's options need the
// executor, so _executor must stay declared before _socket.
ChannelClient::ChannelClient(std::string host, std::uint32_t port,
                             std::shared_ptr<Http::AuthorizationTokenHolder> authorizationProvider)
    : _authorizationProvider(std::move(authorizationProvider)),
      _host(std::move(host)),
      _port(port),
      _executor(&FiberDelayedExecutor::CreatePermanentInstance()),
      _socket(std::make_shared<ChannelSocket>(SocketOptions(_executor))),
      _delayedRetry({this, &ChannelClient::RepeatConnect}, {0, ReconnectDelaySeconds})
{
    _subscriptions.Add(_socket->Opened.Add({this, &ChannelClient::OnConnected}));
    _subscriptions.Add(_socket->Failed.Add({this, &ChannelClient::OnSocketError}));
    _subscriptions.Add(_authorizationProvider->Authorized.Add({this, &ChannelClient::Connect}));
    // An authorization that happened before this client existed raises no event here, so it is
    // checked for by hand.
    if (_authorizationProvider->AuthorizedBefore)
        Connect();
}

bool ChannelClient::IsConnected() const { return _socket->State() == SocketState::Open; }

std::shared_ptr<Engine::Channel> ChannelClient::AcquireChannelExclusively(std::string topic)
{
    return _socket->MakeChannel(std::move(topic));
}

std::shared_ptr<IChannelClient> ChannelClient::RecreateChannelClient() const
{
    return std::make_shared<ChannelClient>(_host, _port, _authorizationProvider);
}

void ChannelClient::Dispose()
{
    if (_subscriptions.IsDisposed())
        return;
    // The subscriptions end before the socket disconnects, so nothing the socket raises then can
    // start another retry. The destructor calls this again, which the check above turns into a
    // no-op.
    _subscriptions.Dispose();
    _delayedRetry.Cancel();
    _socket->Disconnect();
    if (_executor)
        Destroy(_executor->Node());
}

void ChannelClient::Connect()
{
    // a raise of Authorized still calls those who left during it
    if (_subscriptions.IsDisposed())
        return;
    _socket->Connect(Format("ws://{0}:{1}/socket", _host, _port),
                     {{"token", _authorizationProvider->SocketAuthToken()}, {"vsn", "2.0.0"}});
}

void ChannelClient::RepeatConnect()
{
    // By the time a retry is due, a new token may have started a connection. Only a closed socket
    // is connected, so that one is not disturbed.
    if (_socket->State() == SocketState::Closed)
        Connect();
}

void ChannelClient::OnSocketError(const std::string& message)
{
    // The filter concerns the log alone; the retry is told of these errors too.
    if (!message.contains("Request Aborted"))
        Logging::DebugLogger::LogError(Format("Socket error: {0}", message));
    _delayedRetry.OnError();
}

}
