#pragma once

#include "engine/base/event_list.h"
#include "engine/base/receiver.h"

#include <cstddef>
#include <memory>
#include <string>

namespace Lib::Engine
{

struct WebSocketLimits
{
    // to connect and shake hands
    double OpenSeconds = 20;

    // Beyond any of these the connection ends with a failure.
    std::size_t LargestMessage = 1 << 20;
    std::size_t MostUnsentBytes = 16 << 20;
    double SilentSeconds = 0; // 0: the peer may be silent for ever
};

struct WebSocketEnd
{
    static constexpr int Normal = 1000;
    static constexpr int WithoutCode = 1005;
    static constexpr int WithoutCloseFrame = 1006;

    // those of the peer's close frame
    int Code = WithoutCloseFrame;
    std::string Reason{};

    // Empty after a close by both sides. It never quotes the address, which may hold a token.
    std::string Failure{};
};

// One websocket connection for text messages, as client or as server. Main thread only.
//
// - Events are raised in the "posted work" step, never inside a call. A listener may destroy the socket.
// - Pings are answered. Binary messages are logged and skipped.
// - Destroying the socket closes it after what was sent, without further events.
class WebSocket final : public Receiver
{
    struct Key
    {};

public:
    // "ws://host:port/path?query"
    static std::unique_ptr<WebSocket> Connect(std::string url, const WebSocketLimits& limits = {});

    // For the web server: takes over a connection on which this upgrade request has arrived.
    static std::unique_ptr<WebSocket> Accept(int connection, std::string request, const WebSocketLimits& limits);

    WebSocket(Key, const WebSocketLimits& limits);
    ~WebSocket();

    EventList<> Opened;
    EventList<const std::string&> Received;

    // exactly once, also when it never opened
    EventList<const WebSocketEnd&> Ended;

    // Messages leave in order, as soon as the socket is open. After Close or the end they are dropped.
    void Send(std::string text);
    void SendBinary(std::string bytes);

    void Close(int code = WebSocketEnd::WithoutCode);

    // ends the connection without a word to the peer
    void Cut();

private:
    class Session;

    void OnOpened() { Opened.Raise(); }
    void OnReceived(const std::string& text) { Received.Raise(text); }
    void OnEnded(const WebSocketEnd& end) { Ended.Raise(end); }

    std::shared_ptr<Session> _session;
};

}
