#include "engine/net/web_socket.h"

#include "engine/base/engine_log.h"
#include "engine/loop/posted_work.h"
#include "engine/net/socket_thread.h"

#include <boost/asio/connect.hpp>
#include <boost/asio/ip/tcp.hpp>
#include <boost/asio/steady_timer.hpp>
#include <boost/beast/core/buffers_to_string.hpp>
#include <boost/beast/core/flat_buffer.hpp>
#include <boost/beast/websocket/stream.hpp>

#include <deque>
#include <optional>

namespace Lib::Engine
{
namespace
{

namespace asio = boost::asio;
namespace websocket = boost::beast::websocket;
using asio::ip::tcp;
using boost::system::error_code;

constexpr double CloseSeconds = 5;

// For each address of a name but the last: two repeats of what got lost.
constexpr std::chrono::seconds AddressPatience(4);

// Reading pauses when so much waits for the main thread, each message counted with its upkeep.
constexpr std::size_t MostUnheardBytes = 1 << 20;
constexpr std::size_t MessageUpkeep = 128;

struct Address
{
    std::string HostAndPort, Host, Port, Target;

    static std::optional<Address> Parse(std::string_view url)
    {
        constexpr std::string_view scheme = "ws://";
        if (!url.starts_with(scheme) || url.find_first_of(" \r\n") != url.npos)
            return {};
        url.remove_prefix(scheme.size());

        auto slash = url.find('/');
        std::string hostAndPort(url.substr(0, slash));
        auto colon = hostAndPort.ends_with(']') ? url.npos : hostAndPort.rfind(':');
        auto host = hostAndPort.substr(0, colon);
        std::erase_if(host, [](char c) { return c == '[' || c == ']'; });
        return Address{hostAndPort, host, colon == url.npos ? "80" : hostAndPort.substr(colon + 1),
                       std::string(slash == url.npos ? "/" : url.substr(slash))};
    }
};

}

// The socket thread's half. Each operation under way holds it.
class WebSocket::Session : public std::enable_shared_from_this<Session>
{
public:
    Session(WebSocket& owner, const WebSocketLimits& limits)
        : _limits(limits),
          _opened(&owner, &WebSocket::OnOpened),
          _received(&owner, &WebSocket::OnReceived),
          _ended(&owner, &WebSocket::OnEnded)
    {
        _stream.read_message_max(limits.LargestMessage);
        _stream.auto_fragment(false);
    }

    void Connect(const std::string& url)
    {
        auto address = Address::Parse(url);
        if (!address)
            return Fail("The address is no websocket address");
        _address = std::move(*address);
        SetDeadline(_limits.OpenSeconds);
        _resolver.async_resolve(_address.Host, _address.Port, Then(&Session::OnResolved));
    }

    void Accept(int connection, const std::string& request)
    {
        tcp::endpoint own;
        auto size = static_cast<socklen_t>(own.capacity());
        if (getsockname(connection, own.data(), &size) != 0)
            return Fail("The connection is closed");
        Socket().assign(own.protocol(), connection);
        SetDeadline(_limits.OpenSeconds);
        _stream.async_accept(asio::buffer(request), Then(&Session::OnOpened));
    }

    void Send(std::string bytes, bool isText)
    {
        if (_hasEnded || _closeCode)
            return;
        _unsentBytes += bytes.size();
        if (_unsentBytes > _limits.MostUnsentBytes)
            return Fail("The peer does not read");
        _unsent.push_back({std::move(bytes), isText});
        WriteNext();
    }

    void Close(int code)
    {
        if (_hasEnded || _closeCode)
            return;
        if (!_isOpen && !_address.Host.empty())
            return Fail("Request Aborted");
        _closeCode = code;
        SetDeadline(CloseSeconds);
        WriteNext();
    }

    void Fail(std::string failure) { End({.Failure = std::move(failure)}); }

private:
    struct Message
    {
        std::string Bytes;
        bool IsText;
    };

    tcp::socket& Socket() { return _stream.next_layer(); }

    // The completion of an operation: a failure ends the connection, else the next step follows.
    template <class... Results>
    std::function<void(error_code, Results...)> Then(void (Session::*step)(Results...))
    {
        return [self = shared_from_this(), step](error_code error, Results... results) {
            if (error)
                self->EndWith(error);
            else if (!self->_hasEnded)
                (*self.*step)(std::move(results)...);
        };
    }

    void OnResolved(tcp::resolver::results_type places)
    {
        _placesLeft = places.size();
        auto beforeEach = [self = shared_from_this()](const error_code&, const tcp::endpoint&) {
            self->LimitAttempt();
            return true;
        };
        async_connect(Socket(), places, beforeEach, Then(&Session::OnConnected));
    }

    // An address that swallows everything, as behind a broken IPv6 line, must not take the time of the next one.
    void LimitAttempt()
    {
        --_placesLeft;
        _patience.expires_after(AddressPatience);
        _patience.async_wait([self = shared_from_this(), left = _placesLeft](error_code cancelled) {
            // the attempt may have ended in the same moment, as when the device wakes up
            error_code ignored;
            if (!cancelled && left > 0 && left == self->_placesLeft)
                self->Socket().cancel(ignored);
        });
    }

    void OnConnected(tcp::endpoint)
    {
        _placesLeft = 0;
        _patience.cancel();
        error_code ignored;
        Socket().set_option(tcp::no_delay(true), ignored);
        _stream.async_handshake(_address.HostAndPort, _address.Target, Then(&Session::OnOpened));
    }

    void OnOpened()
    {
        _isOpen = true;
        PostToMain(_opened);
        ReadNext();
        WriteNext();
    }

    void ReadNext()
    {
        if (!_closeCode)
            SetDeadline(_limits.SilentSeconds);
        _stream.async_read(_incoming, Then(&Session::OnRead));
    }

    void OnRead(std::size_t size)
    {
        if (_stream.got_text())
            PostToMain(
                [received = _received, text = boost::beast::buffers_to_string(_incoming.data())] { received(text); });
        else
            PostToMain([] { EngineLog::Error("A binary websocket message was skipped"); });
        _incoming.clear();

        _unheardBytes += size + MessageUpkeep;
        if (_unheardBytes < MostUnheardBytes)
            return ReadNext();
        _unheardBytes = 0;
        PostToMain([self = shared_from_this()] { SocketThread::Post([self] { self->ReadNext(); }); });
    }

    void WriteNext()
    {
        if (!_isOpen || _isWriting)
            return;
        _isWriting = !_unsent.empty() || _closeCode;
        if (!_unsent.empty())
        {
            _stream.text(_unsent.front().IsText);
            _stream.async_write(asio::buffer(_unsent.front().Bytes), Then(&Session::OnWritten));
        }
        else if (_closeCode)
        {
            auto code = *_closeCode == WebSocketEnd::WithoutCode ? websocket::close_code::none : *_closeCode;
            _stream.async_close(static_cast<std::uint16_t>(code), Then(&Session::EndClosed));
        }
    }

    void OnWritten(std::size_t size)
    {
        _unsentBytes -= size;
        _unsent.pop_front();
        _isWriting = false;
        WriteNext();
    }

    // 0: none
    void SetDeadline(double seconds)
    {
        _deadline.cancel();
        if (seconds <= 0 || _hasEnded)
            return;
        _deadline.expires_after(std::chrono::milliseconds(static_cast<std::int64_t>(seconds * 1000)));
        _deadline.async_wait([self = shared_from_this()](error_code cancelled) {
            if (!cancelled)
                self->Fail("The connection timed out");
        });
    }

    void EndWith(error_code error)
    {
        // a close breaks off whatever else is under way, and that may be heard of first
        const bool isClosing = _isOpen && error == asio::error::operation_aborted;
        if (error == websocket::error::closed)
            EndClosed();
        else if (!isClosing)
            Fail(error.message());
    }

    void EndClosed()
    {
        auto& frame = _stream.reason();
        End({.Code = frame.code ? frame.code : WebSocketEnd::WithoutCode,
             .Reason = {frame.reason.data(), frame.reason.size()}});
    }

    void End(WebSocketEnd end)
    {
        if (std::exchange(_hasEnded, true))
            return;
        error_code ignored;
        Socket().close(ignored);
        _resolver.cancel();
        _patience.cancel();
        _deadline.cancel();
        PostToMain([ended = _ended, end = std::move(end)] { ended(end); });
    }

    const WebSocketLimits _limits;
    const Delegate<void()> _opened;
    const Delegate<void(const std::string&)> _received;
    const Delegate<void(const WebSocketEnd&)> _ended;

    Address _address; // a client's only
    tcp::resolver _resolver{SocketThread::Context()};
    std::size_t _placesLeft = 0; // that the name has
    asio::steady_timer _patience{SocketThread::Context()};
    websocket::stream<tcp::socket, false> _stream{SocketThread::Context()};
    asio::steady_timer _deadline{SocketThread::Context()};

    boost::beast::flat_buffer _incoming;
    std::size_t _unheardBytes = 0;
    std::deque<Message> _unsent;
    std::size_t _unsentBytes = 0;

    std::optional<int> _closeCode; // the close frame follows the last message
    bool _isOpen = false;
    bool _isWriting = false;
    bool _hasEnded = false;
};

WebSocket::WebSocket(Key, const WebSocketLimits& limits) : _session(std::make_shared<Session>(*this, limits)) {}

WebSocket::~WebSocket() { Close(); }

std::unique_ptr<WebSocket> WebSocket::Connect(std::string url, const WebSocketLimits& limits)
{
    auto socket = std::make_unique<WebSocket>(Key(), limits);
    SocketThread::Post([session = socket->_session, url = std::move(url)] { session->Connect(url); });
    return socket;
}

std::unique_ptr<WebSocket> WebSocket::Accept(int connection, std::string request, const WebSocketLimits& limits)
{
    auto socket = std::make_unique<WebSocket>(Key(), limits);
    SocketThread::Post([=, session = socket->_session] { session->Accept(connection, request); });
    return socket;
}

void WebSocket::Send(std::string text)
{
    SocketThread::Post(
        [session = _session, text = std::move(text)]() mutable { session->Send(std::move(text), true); });
}

void WebSocket::SendBinary(std::string bytes)
{
    SocketThread::Post([session = _session, bytes = std::move(bytes)] { session->Send(bytes, false); });
}

void WebSocket::Close(int code)
{
    SocketThread::Post([session = _session, code] { session->Close(code); });
}

void WebSocket::Cut()
{
    SocketThread::Post([session = _session] { session->Fail("The connection was cut"); });
}

}
