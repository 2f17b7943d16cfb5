// udp_demo              a server and a client on a bad network: what each delivery method does there, and
//                       how connections end
// udp_demo --hostile N  a server among forgers for N seconds (60): its players should notice nothing
//
// Exits with 1 when a rule does not hold.

#include "engine/base/format.h"
#include "engine/describe/type_table.h"
#include "engine/net/register_types.h"
#include "engine/net/udp_manager.h"
#include "tests/support/forger.h"
#include "tests/support/relay.h"

#include <algorithm>
#include <cstdio>
#include <cstdlib>
#include <functional>
#include <string>

using namespace Lib::Engine;
using Clock = std::chrono::steady_clock;
using std::chrono::milliseconds;

namespace
{

// Runs the UDP layer on the local machine and turns what it measures into an exit code.
// ShowDelivery sends numbered messages by four methods through a relay that drops and delays them,
// and Heard tallies the arrivals. ShowEnd checks which reason a client is given for one way of
// ending a connection. ResistForgers connects three clients directly and floods the server's port
// from a second thread. Each of the three drives its managers by calling Poll in a loop with short
// pauses.
const UdpSettings settings{.Key = "demo"};
constexpr std::uint32_t key = 0x64656D6F;

int MillisecondsSince(Clock::time_point start)
{
    return static_cast<int>(std::chrono::duration_cast<milliseconds>(Clock::now() - start).count());
}

// Each message is as long as the largest snapshot and begins with its number and the time of sending.
std::vector<std::uint8_t> MessageOf(int number, Clock::time_point start)
{
    // The two values take the front of the buffer in the machine's own byte order, which Heard
    // reads back in the same process. The rest stays zero and only gives the message its length.
    std::vector<std::uint8_t> bytes(531);
    const int values[] = {number, MillisecondsSince(start)};
    std::memcpy(bytes.data(), values, sizeof values);
    return bytes;
}

struct Heard
{
    std::vector<int> Times; // how often each message came
    int Newest = -1, Backwards = 0, LongestMs = 0;

    // Numbers must be below the size of Times, or at() throws. Arrivals 0, 2, 1, 2 give Times 1,
    // 1, 2, one step backwards (the 1 after the 2) and Newest 2. A repeat of the newest number
    // counts as doubled but not as backwards.
    void Add(std::span<const std::uint8_t> bytes, Clock::time_point start)
    {
        int values[2];
        std::memcpy(values, bytes.data(), sizeof values);
        ++Times.at(static_cast<std::size_t>(values[0]));
        Backwards += values[0] < Newest;
        Newest = std::max(Newest, values[0]);
        // Both times are measured from the same start, so their difference is the time on the way:
        // sent at 1200 and heard at 1262 gives 62 ms.
        LongestMs = std::max(LongestMs, MillisecondsSince(start) - values[1]);
    }
};

bool ShowDelivery()
{
    constexpr int count = 500;
    const int port = FreePort();
    Relay relay(port);
    relay.LeastDelayMs = 50;
    relay.MostDelayMs = 65;
    relay.LossPercent = 5;

    Heard heard[4];
    // There is one tally per delivery method, found by the method's numeric value, with a zero for
    // each message that is yet to come.
    std::ranges::fill(heard, Heard{.Times = std::vector<int>(count)});
    const auto start = Clock::now();
    int latency = 0;

    UdpManager server(settings), client(settings);
    server.Listen(port);
    server.DataReceived.Add([&](const std::shared_ptr<Peer>&, std::span<const std::uint8_t> bytes,
                                DeliveryMethod method) { heard[static_cast<int>(method)].Add(bytes, start); });
    client.LatencyUpdated.Add([&](const std::shared_ptr<Peer>&, int ms) { latency = ms; });

    const auto peer = client.Connect("127.0.0.1", relay.Port());
    int sent = 0;
    // 3500 passes with pauses of 2 ms last at least 7 s. A number goes out on every fifth pass, so
    // 500 of them need at least 5 s once connected, and the remaining passes give late and
    // repeated messages time to arrive.
    for (int pass = 0; pass < 3500; ++pass, std::this_thread::sleep_for(milliseconds(2)))
    {
        server.Poll();
        client.Poll();
        // Until the connection stands no number is used up, so messages missing at the end were
        // lost on the way and not sent too early.
        if (sent == count || pass % 5 != 0 || peer->State() != ConnectionState::Connected)
            continue;
        // The same number goes out by all four methods in the same pass, so that they meet the
        // same conditions and can be compared.
        for (int method = 0; method < 4; ++method)
            peer->Send(MessageOf(sent, start), static_cast<DeliveryMethod>(method));
        ++sent;
    }

    std::printf("%d messages per method; the network loses 5 %% and delays by 50 to 65 ms; latency %d ms\n\n", count,
                latency);
    std::printf("  %-18s %5s %8s %10s %11s\n", "method", "lost", "doubled", "backwards", "longest ms");
    bool isRight = true;
    for (int method = 0; method < 4; ++method)
    {
        const Heard& h = heard[method];
        const auto lost = std::ranges::count(h.Times, 0);
        const auto doubled = std::ranges::count_if(h.Times, [](int times) { return times > 1; });
        std::printf("  %-18s %5td %8td %10d %11d\n", Format("{0}", static_cast<DeliveryMethod>(method)).c_str(), lost,
                    doubled, h.Backwards, h.LongestMs);

        const bool isReliable = IsReliable(static_cast<DeliveryMethod>(method));
        // No method may double a message, only unreliable ones may lose any, and only method 0 may
        // deliver backwards. If nothing arrives at all, the reliable methods show 500 lost and the
        // check fails.
        isRight &= doubled == 0 && (!isReliable || lost == 0) && (method == 0 || h.Backwards == 0);
    }
    return isRight;
}

// Calls `disturb` as soon as the client is connected and polls for 3 s. The result is true only if
// exactly one end was reported and its text begins with `expected`, so silence fails as well as a
// second report.
bool ShowEnd(const char* name, const char* expected, const std::function<void(Relay&, UdpManager&)>& disturb,
             const char* clientKey)
{
    const int port = FreePort();
    Relay relay(port);
    UdpManager server(settings), client({.Key = clientKey});
    server.Listen(port);

    auto start = Clock::now();
    std::vector<std::string> ends;
    client.PeerConnected.Add([&](const std::shared_ptr<Peer>&) {
        // The clock starts anew here, so the printed time counts from the disturbance. A client
        // that never connects keeps the earlier start and shows the time since its attempt.
        start = Clock::now();
        disturb(relay, server);
    });
    client.PeerDisconnected.Add([&](const std::shared_ptr<Peer>&, DisconnectReason reason) {
        ends.push_back(Format("{0} after {1} ms", reason, MillisecondsSince(start)));
    });
    client.Connect("127.0.0.1", relay.Port());
    for (const auto begin = Clock::now(); MillisecondsSince(begin) < 3000; std::this_thread::sleep_for(milliseconds(1)))
    {
        server.Poll();
        client.Poll();
    }
    for (auto& end : ends)
        std::printf("  %-18s %s\n", name, end.c_str());
    return ends.size() == 1 && ends[0].starts_with(expected);
}

// Random bytes and requests with a wrong key, from many ports.
void SendRubbish(int port, std::minstd_rand& random)
{
    const LocalSocket socket;
    std::vector<std::uint8_t> bytes(random() % 1500);
    std::ranges::generate(bytes, [&] { return static_cast<std::uint8_t>(random()); });
    socket.Send(bytes, LocalSocket::Local(port));

    ENetHost* host = enet_host_create(nullptr, 1, 4, 0, 0);
    const ENetAddress server{htonl(INADDR_LOOPBACK), static_cast<enet_uint16>(port)};
    enet_host_connect(host, &server, 4, random());
    // A request to connect is only queued by ENet. The flush puts it on the wire, since the host
    // is destroyed before it would be serviced.
    enet_host_flush(host);
    enet_host_destroy(host);
}

bool ResistForgers(int seconds)
{
    const int port = FreePort();
    int received = 0, sent = 0, ends = 0, players = 0;
    UdpManager server(settings), clients[]{UdpManager(settings), UdpManager(settings), UdpManager(settings)};
    server.Listen(port);
    server.PeerConnected.Add([&](const std::shared_ptr<Peer>&) { ++players; });
    server.DataReceived.Add([&](const std::shared_ptr<Peer>&, auto, DeliveryMethod) { ++received; });

    std::vector<std::shared_ptr<Peer>> peers;
    for (UdpManager& client : clients)
    {
        client.PeerDisconnected.Add([&](const std::shared_ptr<Peer>&, DisconnectReason) { ++ends; });
        peers.push_back(client.Connect("127.0.0.1", port));
    }

    // The jthread asks for a stop and joins when the function returns. Both loops look at the
    // token, so that wait is short. The thread touches none of the counters and gets its own
    // random source with a fixed seed.
    std::jthread forgers([&](const std::stop_token& stop) {
        std::minstd_rand random(1);
        while (!stop.stop_requested())
        {
            Forger forger(port, key);
            for (int i = 0; i < 2000 && !stop.stop_requested(); ++i)
            {
                forger.SendFragment(i < 1500 ? 1 << 20 : 64, i < 1500 ? 2 : 65536);
                SendRubbish(port, random);
            }
        }
    });

    const auto start = Clock::now();
    long before = 0, most = 0;
    for (int second = 1; second <= seconds; ++second)
    {
        while (MillisecondsSince(start) < second * 1000)
        {
            server.Poll();
            for (UdpManager& client : clients)
                client.Poll();
            for (auto& peer : peers)
                peer->Send(MessageOf(sent++, start), DeliveryMethod::ReliableOrdered);
            std::this_thread::sleep_for(milliseconds(20));
        }
        most = std::max(most, ResidentMegabytes());
        // The peak of the first two seconds is the baseline, so the memory taken for starting up
        // isn't held against the server.
        if (second == 2)
            before = most;
        std::printf("%3d s: %d messages sent, %d heard, %d peers, %d players lost, %ld MB\n", second, sent, received,
                    players, ends, ResidentMegabytes());
    }
    // Each client sends at most one message per 20 ms, about 150 a second for the three, so fewer
    // than 100 outstanding means a lag below a second. Memory is judged by its peak, not by its
    // last value, and may grow by less than 16 MB over the baseline.
    return ends == 0 && sent - received < 100 && most < before + 16;
}

}

int main(int count, char** arguments)
{
    // Line buffering shows each line at once, even when the output goes into a pipe or a file.
    std::setvbuf(stdout, nullptr, _IOLBF, 0);
    RegisterNetTypes(Types());
    Types().Seal();

    if (count > 1 && std::string(arguments[1]) == "--hostile")
        return ResistForgers(count > 2 ? std::atoi(arguments[2]) : 60) ? 0 : 1;

    bool isRight = ShowDelivery();
    std::puts("\nEnds of a connection");
    // &= doesn't cut short, so the later cases still run and print after one has failed.
    isRight &= ShowEnd("link cut", "TimedOut", [](Relay& relay, UdpManager&) { relay.IsCut = true; }, "demo");
    isRight &= ShowEnd("server stopped", "ClosedByPeer", [](Relay&, UdpManager& server) { server.Stop(); }, "demo");
    // This client never gets connected, so there is nothing to disturb.
    isRight &= ShowEnd("wrong key", "ConnectFailed", [](Relay&, UdpManager&) {}, "else");
    return isRight ? 0 : 1;
}
