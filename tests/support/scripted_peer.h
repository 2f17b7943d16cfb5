#pragma once

#include "engine/base/error.h"
#include "engine/base/format.h"
#include "engine/loop/clock.h"
#include "engine/loop/frame_loop.h"
#include "engine/loop/posted_work.h"
#include "engine/net/web_server.h"

#include <deque>
#include <functional>
#include <memory>
#include <source_location>
#include <string>
#include <vector>

// Runs frames until the condition holds. They take no time, so only sockets make progress and no timer of the loop runs
// out, however busy the machine is. It gives up after some minutes, later on a busy machine.
inline void RunUntil(const std::function<bool()>& condition,
                     const std::source_location& where = std::source_location::current())
{
    using namespace Lib::Engine;
    constexpr int mostFrames = 100'000;
    for (int frame = 0; !condition(); ++frame)
    {
        if (frame == mostFrames)
            throw TimeoutError(Format("What {0}:{1} waits for has not happened.", where.file_name(), where.line()));
        WaitForPostedWork(0.002);
        RunFrame(0);
    }
}

// Lets time pass for the loop's timers, without waiting.
inline void RunFor(double seconds)
{
    constexpr double step = 0.02;
    for (double passed = step / 2; passed < seconds; passed += step)
        Lib::Engine::RunFrame(step);
}

inline Lib::Engine::HttpResponse JsonAnswer(std::string body, int status = 200)
{
    return {status, {{"Content-Type", "application/json; charset=utf-8"}}, std::move(body)};
}

// The server's end of a websocket, which keeps what it hears.
class PeerSocket : public Lib::Engine::Receiver
{
public:
    explicit PeerSocket(std::unique_ptr<Lib::Engine::WebSocket> socket) : Socket(std::move(socket))
    {
        Socket->Received.Add({this, &PeerSocket::OnReceived});
        Socket->Ended.Add({this, &PeerSocket::OnEnded});
    }

    const std::unique_ptr<Lib::Engine::WebSocket> Socket;
    std::deque<std::string> Unread;
    std::optional<Lib::Engine::WebSocketEnd> End;

    std::string Next(const std::source_location& where = std::source_location::current())
    {
        RunUntil([&] { return !Unread.empty(); }, where);
        auto text = std::move(Unread.front());
        Unread.pop_front();
        return text;
    }

private:
    void OnReceived(const std::string& text) { Unread.push_back(text); }
    void OnEnded(const Lib::Engine::WebSocketEnd& end) { End = end; }
};

// A real server on a free port of this machine, whose part a test plays: request by request with Next, or by a rule.
class ScriptedPeer : public Lib::Engine::Receiver
{
public:
    explicit ScriptedPeer(const Lib::Engine::WebServerSettings& settings = {})
        : Server(settings, {this, &ScriptedPeer::Serve})
    {}

    Lib::Engine::WebServer Server;

    // all that have arrived
    std::vector<Lib::Engine::WebRequest> Requests;

    // gets them in place of Next
    std::function<void(Lib::Engine::WebExchange)> Rule;

    std::uint16_t Port() const { return Server.Port(); }
    std::string Url(const std::string& target = "/", const std::string& scheme = "http") const
    {
        return scheme + "://127.0.0.1:" + std::to_string(Port()) + target;
    }

    // Waits for the oldest request that it has not given out yet.
    Lib::Engine::WebExchange Next(const std::source_location& where = std::source_location::current())
    {
        RunUntil([&] { return !_waiting.empty(); }, where);
        auto exchange = std::move(_waiting.front());
        _waiting.pop_front();
        return exchange;
    }

    std::unique_ptr<PeerSocket> NextSocket() { return std::make_unique<PeerSocket>(Next().Upgrade()); }

private:
    void Serve(Lib::Engine::WebExchange exchange)
    {
        Requests.push_back(exchange.Request);
        Rule ? Rule(std::move(exchange)) : _waiting.push_back(std::move(exchange));
    }

    std::deque<Lib::Engine::WebExchange> _waiting;
};
