// The bars of the local meta server. It and its clients share this process, so all figures include the clients' work.

#include "bench/bar.h"
#include "engine/base/files.h"
#include "engine/net/channel_message.h"
#include "net/meta/protocol/league_api.h"
#include "net/meta/protocol/store_api.h"
#include "tests/support/content_demo.h"
#include "tests/support/local_meta_server.h"

#include <fmt/format.h>
#include <malloc.h>

using namespace Lib::Engine;
using namespace App::LocalMeta;
using namespace Calls;

// Starts a local meta server on a generated fixture, sends it requests as logged-in players and
// prints each cost against its bar. The same number gives an account its guid in the fixture and a
// client its guid at log-in: 7 becomes 00000009-0000-4000-8000-000000000007. The commit, answer,
// idle and memory bars run on 200 accounts. After them the two reads are timed, the server starts
// again with 10,000 accounts, and the reads are timed once more for the ratios.
static Guid Device(int number) { return Guid::Parse(fmt::format("00000009-0000-4000-8000-{:012}", number)); }

static void GrowTo(LocalMetaServer& server, int count)
{
    std::string accounts;
    // Account 0 gets 0 points, account 1 gets 7919 % 1500 = 419 and account 2 gets 838, so the
    // order of points differs from that of creation.
    for (int i = 0; i < count; ++i)
        accounts += fmt::format(R"({}{{"name":"P{}","deviceGuid":"{}","points":{}}})", i ? "," : "", i,
                                Device(i).ToString(), i * 7919 % 1500);
    server.Options.Fixture = server.Data.Path / "fixture.json";
    Files::WriteWhole(server.Options.Fixture, R"({"accounts":[)" + accounts + "]}");
    server.Start();
}

// Processor seconds of the inventory and of the leaderboard, for the player in the last place.
static std::array<double, 2> ReadTimes(LocalMetaServer& server)
{
    // Device 0 has 0 points, which puts it last. It logs in at each call, because the server is
    // started again between the two calls.
    const auto token = server.LogIn(Device(0)).Token;
    auto time = [&](const HttpRequestBase& request) {
        constexpr int calls = 200;
        const double start = ProcessorSeconds();
        for (int i = 0; i < calls; ++i)
            server.Send(request, token);
        // The mean of one call. The caller divides two such means, so their unit drops out.
        return (ProcessorSeconds() - start) / calls;
    };
    return {time(InventoryRequest()), time(LeaderboardInfoRequest(""))};
}

static bool MeasureCommits(LocalMetaServer& server, const std::string& token)
{
    auto commitsOf = [&](const HttpRequestBase& request) {
        const auto before = server.Commits();
        server.Send(request, token);
        return double(server.Commits() - before);
    };
    const bool holds = PrintBar("commits of a loot box", commitsOf(PurchaseLootBoxRequest()), 1);
    // PrintBar stands before && so that this bar is printed even when the first one has failed.
    return PrintBar("commits of a read", commitsOf(InventoryRequest()), 0) && holds;
}

// With the server's own loop, whose idle frames are 100 ms apart.
static bool MeasureAnswer(LocalMetaServer& server)
{
    const double seconds = FastestCall(5, 20, [&] {
        // The callback writes to this local, so the call must not return before the answer has
        // come. RunUntil sees to that.
        bool isAnswered = false;
        SendHttp({.Url = fmt::format("http://127.0.0.1:{}/public/v1/preload/", server.Port())},
                 [&](const HttpResult&) { isAnswered = true; });
        MetaServer::RunUntil([&] { return isAnswered; });
    });
    return PrintBar("an answer, there and back", seconds * 1000, 5, "ms");
}

static bool MeasureIdle(LocalMetaServer& server)
{
    // Holds the connections open until the last figure is taken.
    std::vector<std::unique_ptr<WebSocket>> sockets;
    for (int i = 0; i < 30; ++i)
    {
        sockets.push_back(WebSocket::Connect(fmt::format("ws://127.0.0.1:{}/socket/websocket?token={}", server.Port(),
                                                         server.LogIn(Device(i)).SocketToken)));
        sockets.back()->Send(ChannelMessage{"1", "1", "presence:room", ChannelEvents::Join}.ToText());
    }
    // each has a heartbeat every 3 seconds
    auto idle = [&](int beats) {
        // A beat lasts 0.1 seconds and serves one socket, so it is a socket's turn again after 30
        // beats.
        for (int beat = 0; beat < beats; ++beat)
        {
            sockets[std::size_t(beat % 30)]->Send(
                ChannelMessage{{}, "2", ChannelEvents::HeartbeatTopic, ChannelEvents::Heartbeat}.ToText());
            MetaServer::RunUntil([end = Clock::RealNow() + 0.1] { return Clock::RealNow() >= end; });
        }
    };
    // One second that isn't measured, so that the work of log-ins and joins stays out of the
    // figure.
    idle(10);
    const double work = ProcessorSeconds(), start = Clock::RealNow();
    idle(60);
    // The 60 beats last about 6 seconds: 0.09 seconds of processor time in them would be 1.5%.
    return PrintBar("idle with 30 sockets", 100 * (ProcessorSeconds() - work) / (Clock::RealNow() - start), 2,
                    "% of a core");
}

static bool MeasureMemory(LocalMetaServer& server, const std::string& token)
{
    auto heapAfter = [&](int requests) {
        for (int i = 0; i < requests / 2; ++i)
        {
            server.Send(InventoryRequest(), token);
            server.Send(ProductPurchaseRequest({"hard_80", "", {}, {}}), token);
        }
        // Bytes in use in the arenas plus those in blocks of their own mapping. Freed memory that
        // the allocator keeps isn't counted.
        return double(mallinfo2().uordblks + mallinfo2().hblkhd) / 1e6;
    };
    // Must be taken in a statement of its own, as the operands of a subtraction have no fixed
    // order. The later 99,000 requests bring the total to 100,000.
    const double early = heapAfter(1000);
    return PrintBar("heap after 100,000 requests, over that after 1,000", heapAfter(99'000) - early, 10, "MB");
}

int main(int count, char** arguments)
{
    return RunContentDemo(count, arguments, [] {
        LocalMetaServer server;
        GrowTo(server, 200);
        const auto token = server.LogIn(Device(1)).Token;
        bool holds = MeasureCommits(server, token);
        holds &= MeasureAnswer(server);
        holds &= MeasureIdle(server);
        holds &= MeasureMemory(server, token);

        const auto few = ReadTimes(server);
        GrowTo(server, 10'000);
        const auto many = ReadTimes(server);
        // There are 50 times as many accounts here, so a read whose cost grew with their number
        // would be far over the bar.
        holds &= PrintBar("inventory with 10,000 accounts, against 200", many[0] / few[0], 3, "times");
        holds &= PrintBar("leaderboard with 10,000 accounts, against 200", many[1] / few[1], 3, "times");
        return holds;
    });
}
