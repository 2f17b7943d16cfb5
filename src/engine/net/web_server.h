#pragma once

#include "engine/base/delegate.h"
#include "engine/base/receiver.h"
#include "engine/net/http_message.h"
#include "engine/net/web_socket.h"

#include <cstddef>
#include <cstdint>
#include <memory>
#include <string>

namespace Lib::Engine
{

struct WebServerSettings
{
    std::string Address = "127.0.0.1";
    std::uint16_t Port = 0; // 0: a free one

    // The server itself answers a larger body with 413 and what is no HTTP with 400.
    std::size_t LargestBody = 1 << 20;

    // A connection is closed when a request or an answer takes longer to travel, or when it rests longer between two.
    double TravelSeconds = 10;
    double IdleSeconds = 120;

    // For one more, that one closes whose client has been silent for longest. Unless told otherwise, a process may open
    // 1,024 files.
    std::size_t MostConnections = 768;

    WebSocketLimits Sockets{};
};

struct WebRequest
{
    std::string Method;
    std::string Target; // path and query, as they were sent
    HttpHeaders Headers;
    std::string Body;
    bool WantsSocket = false;
};

class WebConnection;

// A request that waits for its answer, which may come at any later time. Only the first answer counts; a request that
// is dropped without one gets 500.
class WebExchange
{
public:
    WebExchange(WebRequest request, std::shared_ptr<WebConnection> connection);
    WebExchange(WebExchange&&) = default;
    ~WebExchange();

    WebRequest Request;

    void Answer(HttpResponse response);

    // Agrees to a request that wants a socket. For any other, or one that was answered, an InvalidOperationError.
    std::unique_ptr<WebSocket> Upgrade();

    // closes the connection without an answer
    void Cut();

private:
    std::shared_ptr<WebConnection> _connection;
};

// Serves HTTP with keep-alive, and upgrades to websockets. Main thread only: requests arrive in the "posted work"
// step, those of one connection one after the other. Its end frees the port and closes all connections but the
// upgraded ones, which belong to their owners.
class WebServer final : public Receiver
{
public:
    // An address or port that can't be had is an IoError.
    WebServer(const WebServerSettings& settings, Delegate<void(WebExchange)> serve);
    ~WebServer();

    std::uint16_t Port() const { return _port; }

    // since the start
    int AcceptedConnections() const;

private:
    class Listener;

    void Serve(WebExchange exchange) { _serve(std::move(exchange)); }

    Delegate<void(WebExchange)> _serve;
    std::shared_ptr<Listener> _listener;
    std::uint16_t _port;
};

}
