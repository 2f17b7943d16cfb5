#include "engine/net/web_server.h"

#include "engine/base/format.h"
#include "engine/loop/posted_work.h"
#include "engine/net/socket_thread.h"

#include <boost/asio/ip/tcp.hpp>
#include <boost/asio/steady_timer.hpp>
#include <boost/asio/write.hpp>
#include <boost/beast/core/flat_buffer.hpp>
#include <boost/beast/http/read.hpp>
#include <boost/beast/http/string_body.hpp>
#include <boost/beast/websocket/rfc6455.hpp>

#include <atomic>
#include <chrono>
#include <optional>
#include <vector>

namespace Lib::Engine
{

namespace asio = boost::asio;
namespace http = boost::beast::http;
using asio::ip::tcp;
using boost::system::error_code;

static std::string HeaderLines(const HttpHeaders& headers)
{
    std::string lines;
    for (auto& header : headers)
        lines += header.Name + ": " + header.Value + "\r\n";
    return lines + "\r\n";
}

// One client of the server, on the socket thread. It lives while an operation or an exchange holds it.
class WebConnection : public std::enable_shared_from_this<WebConnection>
{
public:
    WebConnection(tcp::socket socket, const WebServerSettings& settings, Delegate<void(WebExchange)> serve)
        : Settings(settings),
          _socket(std::move(socket)),
          _serve(std::move(serve))
    {
        error_code ignored;
        _socket.set_option(tcp::no_delay(true), ignored);
    }

    const WebServerSettings Settings;

    // Since when it has been the client's turn, to ask or to read. The latest time of all while it is ours.
    using Time = std::chrono::steady_clock::time_point;
    Time SilentSince;

    void ReadRequest()
    {
        SilentSince = Time::clock::now();
        _parser.emplace();
        _parser->body_limit(Settings.LargestBody);
        SetDeadline(Settings.TravelSeconds);

        // Head and body in two steps: read in one, a body that arrives together with its head escapes the limit.
        http::async_read_header(_socket, _incoming, *_parser, Then(&WebConnection::ReadBody));
    }

    void Answer(HttpResponse response)
    {
        SilentSince = Time::clock::now();
        const bool hasBody = response.Status >= 200 && response.Status != 204 && response.Status != 304;
        if (hasBody)
            response.Headers.push_back({"Content-Length", std::to_string(response.Body.size())});
        if (!_staysOpen)
            response.Headers.push_back({"Connection", "close"});

        auto reason = obsolete_reason(http::int_to_status(response.Status));
        _outgoing =
            Format("HTTP/1.1 {0} {1}\r\n{2}", response.Status, std::string(reason), HeaderLines(response.Headers));
        if (hasBody && _parser->get().method() != http::verb::head)
            _outgoing += response.Body;

        SetDeadline(Settings.TravelSeconds);
        async_write(_socket, asio::buffer(_outgoing),
                    Then(_staysOpen ? &WebConnection::AwaitRequest : &WebConnection::Drain));
    }

    // -1 when it is closed
    int Release()
    {
        error_code closed;
        return _socket.release(closed);
    }

    void Close()
    {
        error_code ignored;
        _socket.close(ignored);
        _deadline.cancel();
        SilentSince = Time::max();
    }

private:
    // The completion of an operation: a failure ends the connection, else the next step follows.
    std::function<void(error_code, std::size_t)> Then(void (WebConnection::*step)())
    {
        return [self = shared_from_this(), step](error_code error, std::size_t) {
            error ? self->OnFailure(error) : (*self.*step)();
        };
    }

    void ReadBody() { http::async_read(_socket, _incoming, *_parser, Then(&WebConnection::HandOver)); }

    void HandOver()
    {
        _deadline.cancel();
        SilentSince = Time::max();
        auto& message = _parser->get();
        _staysOpen = message.keep_alive();

        WebRequest request{std::string(message.method_string()),
                           std::string(message.target()),
                           {},
                           std::move(message.body()),
                           boost::beast::websocket::is_upgrade(message)};
        for (auto& field : message)
            request.Headers.push_back({std::string(field.name_string()), std::string(field.value())});
        PostToMain([serve = _serve, request = std::move(request), self = shared_from_this()]() mutable {
            serve({std::move(request), std::move(self)});
        });
    }

    void AwaitRequest()
    {
        if (_incoming.size() > 0)
            return ReadRequest();
        SetDeadline(Settings.IdleSeconds);
        _socket.async_receive(_incoming.prepare(1), tcp::socket::message_peek, Then(&WebConnection::ReadRequest));
    }

    // Closing with unread bytes would reset the connection, and the client could lose the answer.
    void Drain()
    {
        error_code ignored;
        _socket.shutdown(tcp::socket::shutdown_send, ignored);
        _socket.async_receive(_incoming.prepare(4096), 0, Then(&WebConnection::Drain));
    }

    void OnFailure(error_code error)
    {
        const bool isBadRequest = error.category() == make_error_code(http::error::bad_method).category() &&
                                  error != http::error::end_of_stream && error != http::error::partial_message;
        if (!isBadRequest)
            return Close();
        _staysOpen = false;
        Answer({.Status = error == http::error::body_limit ? 413 : 400});
    }

    void SetDeadline(double seconds)
    {
        _deadline.expires_after(std::chrono::milliseconds(static_cast<std::int64_t>(seconds * 1000)));
        _deadline.async_wait([self = shared_from_this()](error_code cancelled) {
            if (!cancelled)
                self->Close();
        });
    }

    tcp::socket _socket;
    asio::steady_timer _deadline{SocketThread::Context()};
    Delegate<void(WebExchange)> _serve;

    boost::beast::flat_buffer _incoming;
    std::optional<http::request_parser<http::string_body>> _parser;
    std::string _outgoing;
    bool _staysOpen = false;
};

WebExchange::WebExchange(WebRequest request, std::shared_ptr<WebConnection> connection)
    : Request(std::move(request)),
      _connection(std::move(connection))
{}

WebExchange::~WebExchange() { Answer({.Status = 500}); }

void WebExchange::Answer(HttpResponse response)
{
    if (auto connection = std::exchange(_connection, nullptr))
        SocketThread::Post(
            [connection, response = std::move(response)]() mutable { connection->Answer(std::move(response)); });
}

std::unique_ptr<WebSocket> WebExchange::Upgrade()
{
    if (!Request.WantsSocket || !_connection)
        throw InvalidOperationError("This request can't become a websocket.");

    auto connection = std::exchange(_connection, nullptr);
    int released = -1;
    SocketThread::RunAndWait([&] { released = connection->Release(); });
    return WebSocket::Accept(released, "GET " + Request.Target + " HTTP/1.1\r\n" + HeaderLines(Request.Headers),
                             connection->Settings.Sockets);
}

void WebExchange::Cut()
{
    if (auto connection = std::exchange(_connection, nullptr))
        SocketThread::Post([connection] { connection->Close(); });
}

class WebServer::Listener : public std::enable_shared_from_this<Listener>
{
public:
    Listener(const WebServerSettings& settings, Delegate<void(WebExchange)> serve)
        : _settings(settings),
          _serve(std::move(serve))
    {
        try
        {
            _acceptor = {SocketThread::Context(), {asio::ip::make_address(settings.Address), settings.Port}};
        }
        catch (const boost::system::system_error& error)
        {
            throw IoError(
                Format("Cannot listen on {0}:{1}: {2}", settings.Address, settings.Port, error.code().message()));
        }
    }

    std::atomic<int> Accepted = 0;

    std::uint16_t Port() const { return _acceptor.local_endpoint().port(); }

    void AcceptNext()
    {
        _acceptor.async_accept([self = shared_from_this()](error_code error, tcp::socket socket) {
            if (self->_acceptor.is_open())
                error ? self->AcceptLater() : self->Welcome(std::move(socket));
        });
    }

    void Close()
    {
        _acceptor.close();
        for (auto& known : _connections)
            if (auto connection = known.lock())
                connection->Close();
    }

private:
    void Welcome(tcp::socket socket)
    {
        ++Accepted;
        auto connection = std::make_shared<WebConnection>(std::move(socket), _settings, _serve);
        std::erase_if(_connections, [](auto& known) { return known.expired(); });
        if (_connections.size() >= _settings.MostConnections)
            CloseSilent();
        _connections.push_back(connection);
        connection->ReadRequest();
        AcceptNext();
    }

    void CloseSilent()
    {
        std::shared_ptr<WebConnection> silent;
        for (auto& known : _connections)
        {
            auto connection = known.lock(); // the main thread may have let go of it just now
            if (connection && (!silent || connection->SilentSince < silent->SilentSince))
                silent = std::move(connection);
        }
        if (silent && silent->SilentSince != WebConnection::Time::max())
            silent->Close();
    }

    // without free file descriptors, accepting fails again at once
    void AcceptLater()
    {
        _pause.expires_after(std::chrono::milliseconds(100));
        _pause.async_wait([self = shared_from_this()](error_code) { self->AcceptNext(); });
    }

    const WebServerSettings _settings;
    const Delegate<void(WebExchange)> _serve;
    tcp::acceptor _acceptor{SocketThread::Context()};
    asio::steady_timer _pause{SocketThread::Context()};
    std::vector<std::weak_ptr<WebConnection>> _connections;
};

WebServer::WebServer(const WebServerSettings& settings, Delegate<void(WebExchange)> serve)
    : _serve(std::move(serve)),
      _listener(std::make_shared<Listener>(settings, Delegate<void(WebExchange)>(this, &WebServer::Serve))),
      _port(_listener->Port())
{
    SocketThread::Post([listener = _listener] { listener->AcceptNext(); });
}

WebServer::~WebServer()
{
    SocketThread::RunAndWait([&] { _listener->Close(); });
}

int WebServer::AcceptedConnections() const { return _listener->Accepted; }

}
