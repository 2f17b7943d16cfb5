#include "engine/net/http_call.h"
#include "tests/support/recorded_log.h"
#include "tests/support/scripted_peer.h"

#include <arpa/inet.h>
#include <gtest/gtest.h>
#include <unistd.h>

#include <thread>

namespace Lib::Engine
{
namespace
{

// A call with all completions that it gets.
class RecordedCall
{
public:
    explicit RecordedCall(HttpRequest request)
        : Call(SendHttp(std::move(request),
                        [results = Results](const HttpResult& result) { results->push_back(result); }))
    {}

    const HttpResult& Result() const
    {
        RunUntil([&] { return !Results->empty(); });
        return Results->front();
    }

    const std::shared_ptr<std::vector<HttpResult>> Results = std::make_shared<std::vector<HttpResult>>();
    const HttpCall Call;
};

// A client that sends these bytes and no more.
class RawClient
{
public:
    RawClient(std::uint16_t port, const std::string& bytes) : _connection(socket(AF_INET, SOCK_STREAM, 0))
    {
        sockaddr_in address{AF_INET, htons(port), {htonl(INADDR_LOOPBACK)}, {}};
        EXPECT_EQ(connect(_connection, reinterpret_cast<sockaddr*>(&address), sizeof address), 0);
        send(_connection, bytes.data(), bytes.size(), MSG_NOSIGNAL);
    }
    RawClient(const RawClient&) = delete;
    ~RawClient() { close(_connection); }

    // what the server says until it closes the connection
    std::string Answer() const
    {
        std::string answer;
        RunUntil([&] {
            char piece[1000];
            auto size = recv(_connection, piece, sizeof piece, MSG_DONTWAIT);
            answer.append(piece, std::max<ssize_t>(size, 0));
            return size == 0 || (size < 0 && errno != EAGAIN);
        });
        return answer;
    }

private:
    const int _connection;
};

TEST(Http, RequestsLeaveAsTheyAreGivenOverOneConnection)
{
    // a proxy that would take no call
    setenv("http_proxy", "http://127.0.0.1:1", 1);
    unsetenv("no_proxy");
    unsetenv("NO_PROXY");

    ScriptedPeer peer({.LargestBody = 4 << 20});
    const std::string large(2 << 20, 'x'); // for so much the library would ask first, with "Expect"
    struct
    {
        HttpMethod Method;
        std::string Target, Body, Arrives;
    } cases[] = {
        {HttpMethod::Get, "//a/../b?c=d", "no body", ""},
        {HttpMethod::Head, "/", "", ""},
        {HttpMethod::Post, "/", large, large},
        {HttpMethod::Post, "/", "", ""},
        {HttpMethod::Put, "/", std::string("a\0b", 3), std::string("a\0b", 3)},
        {HttpMethod::Delete, "/", "", ""},
    };
    for (auto& c : cases)
    {
        RecordedCall call({c.Method, peer.Url(c.Target), {{"X-Own", "1"}}, c.Body});
        peer.Next().Answer({302, {{"Location", "/elsewhere"}}, "moved"});

        auto& request = peer.Requests.back();
        EXPECT_EQ(request.Method, HttpMethodName(c.Method));
        EXPECT_EQ(request.Target, c.Target);
        EXPECT_TRUE(request.Body == c.Arrives);
        for (auto& header : request.Headers)
            EXPECT_TRUE(header.Name == "Host" || header.Name == "X-Own" || header.Name == "Content-Length")
                << header.Name;

        EXPECT_EQ(call.Result().State, HttpRequestState::Finished);
        EXPECT_EQ(call.Result().Response.Status, 302);
        EXPECT_EQ(FindHeader(call.Result().Response.Headers, "location"), "/elsewhere");
        EXPECT_EQ(call.Result().Response.Body, c.Method == HttpMethod::Head ? "" : "moved");
    }
    EXPECT_EQ(peer.Server.AcceptedConnections(), 1);
}

TEST(Http, AnAnswerThatComesTwiceIsNoneToTheNextRequest)
{
    ScriptedPeer peer;
    const std::string first(40000, 'x'); // more than the library reads at once

    // beyond its length the server writes the second one
    RecordedCall doubled({.Url = peer.Url()});
    peer.Next().Answer({200, {{"Content-Length", "40000\r\n\r\n" + first + "HTTP/1.1 200 OK"}}, first});
    EXPECT_TRUE(doubled.Result().Response.Body == first);

    RecordedCall next({HttpMethod::Post, peer.Url(), {}, "whole"});
    peer.Next().Answer({.Body = "second"});
    EXPECT_EQ(next.Result().Response.Body, "second");
    EXPECT_EQ(peer.Requests.back().Body, "whole");
}

TEST(Http, CallsThatGetNoAnswerFail)
{
    ScriptedPeer peer;
    peer.Rule = [](WebExchange exchange) { exchange.Cut(); };
    HttpRequest cases[] = {
        {.Url = peer.Url()},
        {.Url = "http://127.0.0.1:1/"},
        {.Url = "file:///etc/hostname"},
        {.Url = "no address"},
        {.Url = peer.Url(), .Headers = {{"X-Token", "a\r\nX-Other: b"}}},
    };
    for (auto& request : cases)
    {
        RecordedCall call(request);
        EXPECT_TRUE(call.Results->empty());
        EXPECT_EQ(call.Result().State, HttpRequestState::Error) << request.Url;
        EXPECT_NE(call.Result().Failure, "");
    }
    EXPECT_EQ(peer.Requests.size(), 1u);
}

// A server for one client, who gets the answer in pieces, one a second.
class SlowServer
{
public:
    explicit SlowServer(int pieces)
    {
        sockaddr_in address{AF_INET, 0, {htonl(INADDR_LOOPBACK)}, {}};
        socklen_t size = sizeof address;
        EXPECT_EQ(bind(_listener, reinterpret_cast<sockaddr*>(&address), size) + listen(_listener, 1), 0);
        getsockname(_listener, reinterpret_cast<sockaddr*>(&address), &size);
        Port = ntohs(address.sin_port);
        _thread = std::jthread([this, pieces](const std::stop_token& stop) {
            const int client = accept(_listener, nullptr, nullptr);
            std::string piece = "HTTP/1.1 200 OK\r\nContent-Length: 40\r\n\r\n";
            for (int sent = 0; !stop.stop_requested(); ++sent)
            {
                if (sent <= pieces)
                    send(client, piece.data(), piece.size(), MSG_NOSIGNAL);
                piece = "ten bytes.";
                std::this_thread::sleep_for(std::chrono::seconds(1));
            }
            close(client);
        });
    }
    ~SlowServer()
    {
        _thread.request_stop();
        _thread.join();
        close(_listener);
    }

    int Port = 0;

private:
    const int _listener = socket(AF_INET, SOCK_STREAM, 0);
    std::jthread _thread;
};

TEST(Http, ASlowAnswerIsAwaitedAndASilentOneIsNot)
{
    const SlowServer slow(4), silent(0);
    RecordedCall arrives({.Url = Format("http://127.0.0.1:{0}/", slow.Port), .SilentSeconds = 2});
    RecordedCall ends({.Url = Format("http://127.0.0.1:{0}/", silent.Port), .SilentSeconds = 2});
    EXPECT_EQ(ends.Result().State, HttpRequestState::TimedOut);
    EXPECT_EQ(arrives.Result().State, HttpRequestState::Finished);
}

TEST(Http, AnAbortIsTheOnlyCompletionEvenWhenTheAnswerIsOnItsWay)
{
    ScriptedPeer peer;
    for (bool isAnswered : {false, true})
    {
        RecordedCall call({.Url = peer.Url()});
        auto exchange = peer.Next();
        if (isAnswered)
        {
            exchange.Answer({});
            WaitForPostedWork(100);
        }
        call.Call.Abort();
        EXPECT_TRUE(call.Results->empty());
        EXPECT_EQ(call.Result().State, HttpRequestState::Aborted);

        RecordedCall later({.Url = "no address"});
        later.Result();
        EXPECT_EQ(call.Results->size(), 1u);
    }
}

TEST(Http, AnAnswerAboveTheLimitIsBrokenOff)
{
    ScriptedPeer peer({.TravelSeconds = 100});
    for (auto size : {HttpResult::LargestBody, HttpResult::LargestBody + 1})
    {
        RecordedCall call({.Url = peer.Url()});
        peer.Next().Answer({.Body = std::string(size, 'x')});
        EXPECT_EQ(call.Result().State, HttpRequestState::Finished);
        EXPECT_EQ(call.Result().IsTooLarge, size > HttpResult::LargestBody);
        EXPECT_EQ(call.Result().Response.Body.size(), call.Result().IsTooLarge ? 0 : size);
    }
}

TEST(WebServer, AnswersByItselfWhatItCannotTake)
{
    RecordedLog log;
    ScriptedPeer peer({.LargestBody = 4});
    peer.Rule = [](WebExchange exchange) {
        if (exchange.Request.Target == "/fails")
            throw Error("broken");
        exchange.Answer({.Body = exchange.Request.Body});
    };
    const std::string last = " HTTP/1.1\r\nConnection: close\r\n";
    struct
    {
        std::string Bytes, Begins, Ends;
    } cases[] = {
        {"POST /" + last + "Content-Length: 4\r\n\r\n1234", "HTTP/1.1 200 OK", "1234"},
        {"POST /" + last + "Content-Length: 5\r\n\r\n12345", "HTTP/1.1 413", ""},
        {"POST /" + last + "Transfer-Encoding: chunked\r\n\r\n5\r\n12345\r\n0\r\n\r\n", "HTTP/1.1 413", ""},
        {"GET /" + last + "X: " + std::string(10000, 'x') + "\r\n\r\n", "HTTP/1.1 400", ""},
        {"\x01\x02 nonsense\r\n\r\n", "HTTP/1.1 400", ""},
        {"GET /fails" + last + "\r\n", "HTTP/1.1 500", ""},
        {"GET / HTTP/1.1\r\n\r\nPOST /" + last + "Content-Length: 3\r\n\r\ntwo", "HTTP/1.1 200", "two"},
    };
    for (auto& c : cases)
    {
        auto answer = RawClient(peer.Port(), c.Bytes).Answer();
        EXPECT_TRUE(answer.starts_with(c.Begins) && answer.ends_with(c.Ends)) << c.Bytes.substr(0, 80) << answer;
    }
}

TEST(WebServer, ClosesAConnectionWhoseRequestNeverEnds)
{
    ScriptedPeer peer({.TravelSeconds = 0.05});
    EXPECT_EQ(RawClient(peer.Port(), "GET / HTTP/1.1\r\n").Answer(), "");
}

TEST(WebServer, ClosesTheMostSilentConnectionForOneTooMany)
{
    ScriptedPeer peer({.TravelSeconds = 600, .MostConnections = 2});
    const RecordedCall first({.Url = peer.Url()});
    auto exchange = peer.Next();
    const RawClient silent(peer.Port(), "GET / HTTP/1.1\r\n");
    const RecordedCall last({.Url = peer.Url()});
    peer.Next().Answer({});
    EXPECT_EQ(last.Result().Response.Status, 200);
    EXPECT_EQ(silent.Answer(), "");
    exchange.Answer({});
    EXPECT_EQ(first.Result().Response.Status, 200);
}

TEST(WebServer, HoldsItsPortUntilItsEnd)
{
    auto peer = std::make_unique<ScriptedPeer>();
    const auto port = peer->Port();
    EXPECT_THROW(ScriptedPeer({.Port = port}), IoError);

    RecordedCall call({.Url = peer->Url()});
    auto outlivesItsServer = peer->Next();
    peer = nullptr;
    ScriptedPeer successor({.Port = port});
    outlivesItsServer.Answer({});
    EXPECT_EQ(call.Result().State, HttpRequestState::Error);
}

TEST(WebSocket, CarriesTextsInOrderAndClosesAfterThem)
{
    ScriptedPeer peer;
    PeerSocket client(WebSocket::Connect(peer.Url("/chat?a=b", "ws")));
    client.Socket->Send("before it is open");
    auto server = peer.NextSocket();
    EXPECT_EQ(peer.Requests[0].Target, "/chat?a=b");
    EXPECT_EQ(server->Next(), "before it is open");

    // together more than may wait for the main thread
    const std::string largest(1 << 20, 'x');
    for (auto& text : {largest, largest, std::string("last")})
        server->Socket->Send(text);
    server->Socket->Close(4001);
    RunUntil([&] { return client.End && server->End; });

    EXPECT_TRUE(client.Unread == (std::deque<std::string>{largest, largest, "last"}));
    EXPECT_EQ(client.End->Code, 4001);
    EXPECT_EQ(client.End->Failure, "");
}

TEST(WebSocket, FailsBeyondItsLimits)
{
    struct
    {
        WebSocketLimits Limits;
        std::string ClientSends, ServerSends;
    } cases[] = {
        {{.LargestMessage = 4}, "12345", ""},
        {{.MostUnsentBytes = 4}, "", "12345"},
        {{.SilentSeconds = 0.05}, "", ""},
    };
    for (auto& c : cases)
    {
        ScriptedPeer peer({.Sockets = c.Limits});
        PeerSocket client(WebSocket::Connect(peer.Url("/", "ws")));
        auto server = peer.NextSocket();
        client.Socket->Send(c.ClientSends);
        server->Socket->Send(c.ServerSends);
        RunUntil([&] { return client.End && server->End; });
        EXPECT_NE(server->End->Failure, "");
    }
}

}
}
