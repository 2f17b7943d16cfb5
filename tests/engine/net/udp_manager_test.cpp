#include "engine/net/udp_manager.h"

#include "engine/base/error.h"
#include "engine/net/udp_exchange.h"
#include "tests/support/forger.h"
#include "tests/support/relay.h"

#include <enet/enet.h>
#include <gtest/gtest.h>

#include <chrono>
#include <ctime>
#include <numeric>
#include <set>

namespace Lib::Engine
{
namespace
{

using Clock = std::chrono::steady_clock;
using std::chrono::milliseconds;
using PeerPointer = std::shared_ptr<Peer>;
using Bytes = std::vector<std::uint8_t>;

const UdpSettings Settings{.Key = "test"};
const UdpSettings Patient{.Key = "test", .TimeoutMs = 60000, .Attempts = 120}; // a busy machine is silent for seconds
const UdpPass Player{Guid::New(), Guid::New()};                                // whom servers expect

int MillisecondsSince(Clock::time_point start)
{
    return static_cast<int>(std::chrono::duration_cast<milliseconds>(Clock::now() - start).count());
}

// Polls until the condition holds; false when that takes too long.
bool PollUntil(std::vector<UdpManager*> managers, const std::function<bool()>& isDone, int limitMs = 120000)
{
    for (const auto start = Clock::now(); MillisecondsSince(start) < limitMs;
         std::this_thread::sleep_for(milliseconds(1)))
    {
        for (UdpManager* manager : managers)
            manager->Poll();
        if (isDone())
            return true;
    }
    return false;
}

// A server and its connected player, with a relay between them.
struct Pair
{
    int Port = FreePort();
    Relay Between{Port};
    UdpManager Server;
    UdpManager Client;
    PeerPointer ToServer, ToClient;

    explicit Pair(const UdpSettings& settings = Patient) : Server(settings), Client(settings)
    {
        Server.PeerConnected.Add([this](const PeerPointer& peer) { ToClient = peer; });
        Server.Listen(Port);
        Server.Expect({Player.Name});
        ToServer = Client.Connect("127.0.0.1", Between.Port(), Player);
        EXPECT_TRUE(Poll([&] { return ToClient && ToServer->State() == ConnectionState::Connected; }));
    }

    bool Poll(const std::function<bool()>& isDone) { return PollUntil({&Server, &Client}, isDone); }
};

// 1 byte to 8 KB, every one different
Bytes MessageOf(int number)
{
    Bytes bytes(number % 20 == 0 ? 8192 : 1 + number % 50);
    std::iota(bytes.begin(), bytes.end(), static_cast<std::uint8_t>(number));
    return bytes;
}

// the number, in a message as large as the largest snapshot
Bytes Snapshot(int number)
{
    Bytes bytes(531);
    std::memcpy(bytes.data(), &number, sizeof number);
    return bytes;
}

TEST(UdpManager, LossDelaysReliableMessagesOnly)
{
    constexpr int count = 1000;
    Pair pair;
    pair.Between.LeastDelayMs = 50;
    pair.Between.MostDelayMs = 65;
    pair.Between.LossPercent = 5;

    int received = 0, overtaking = 0;
    std::vector<int> snapshots;
    pair.Server.DataReceived.Add([&](const PeerPointer&, std::span<const std::uint8_t> bytes, DeliveryMethod method) {
        if (method == DeliveryMethod::ReliableOrdered)
        {
            EXPECT_TRUE(std::ranges::equal(bytes, MessageOf(received))) << received;
            ++received;
            return;
        }
        int number = 0;
        std::memcpy(&number, bytes.data(), sizeof number);
        EXPECT_EQ(bytes.size(), 531u);
        EXPECT_TRUE(snapshots.empty() || number > snapshots.back());
        snapshots.push_back(number);
        overtaking += received <= number;
    });

    int sent = 0;
    EXPECT_TRUE(pair.Poll([&] {
        if (sent < count)
        {
            pair.ToServer->Send(MessageOf(sent), DeliveryMethod::ReliableOrdered);
            pair.ToServer->Send(Snapshot(sent), DeliveryMethod::Sequenced);
            ++sent;
        }
        return received >= count;
    }));
    EXPECT_EQ(received, count);

    // they don't wait for the resent messages that were sent before them
    ASSERT_GT(snapshots.size(), 50u);
    EXPECT_GT(overtaking, 5);

    // and go on when there have been more than a byte can count
    EXPECT_GT(snapshots.back(), 900);
}

TEST(UdpManager, AGrowingDelayLosesNothing)
{
    constexpr int count = 500;
    Pair pair;
    std::set<int> received;
    pair.Server.DataReceived.Add([&](const PeerPointer&, std::span<const std::uint8_t> bytes, DeliveryMethod) {
        received.insert(bytes[0] | bytes[1] << 8);
    });

    int sent = 0;
    EXPECT_TRUE(pair.Poll([&] {
        pair.Between.LeastDelayMs = pair.Between.MostDelayMs = std::min(160, 35 + sent);
        for (int i = 0; i < 2 && sent < count; ++i, ++sent)
            pair.ToServer->Send(Bytes{static_cast<std::uint8_t>(sent), static_cast<std::uint8_t>(sent >> 8)},
                                DeliveryMethod::Unreliable);
        std::this_thread::sleep_for(milliseconds(4));
        return received.size() == count;
    })) << received.size();
}

TEST(UdpManager, ConnectionsEndOnceAndInTime)
{
    Pair cut(Settings), stopped;
    LocalSocket silent; // takes datagrams and never answers
    UdpManager lonely(Settings);
    UdpManager stranger({.Key = "else"});
    UdpManager lost(Settings);

    struct
    {
        std::string Name;
        UdpManager& Client;
        DisconnectReason Reason;
        int AfterMs;
        int Times = 0;
    } cases[] = {
        {"link cut", cut.Client, DisconnectReason::TimedOut, 2000},
        {"server stopped", stopped.Client, DisconnectReason::ClosedByPeer, 0},
        {"silent server", lonely, DisconnectReason::ConnectFailed, 2500},
        {"wrong key", stranger, DisconnectReason::ConnectFailed, 2500},
        {"unknown name", lost, DisconnectReason::ConnectFailed, 2500},
    };
    int requests = 0;
    cut.Server.ConnectionRequested.Add([&](const PeerPointer&) { ++requests; });

    const auto start = Clock::now();
    for (auto& c : cases)
        c.Client.PeerDisconnected.Add([&](const PeerPointer& peer, DisconnectReason reason) {
            ++c.Times;
            EXPECT_EQ(reason, c.Reason) << c.Name;
            // a silent link was last heard up to 500 ms before it was cut
            EXPECT_GT(MillisecondsSince(start), c.AfterMs - 600) << c.Name;
            // a busy machine is late
            EXPECT_LT(MillisecondsSince(start), c.AfterMs + 7000) << c.Name;
            EXPECT_EQ(peer->State(), ConnectionState::Disconnected);
        });
    lonely.Connect("127.0.0.1", silent.Port());
    stranger.Connect("127.0.0.1", cut.Port);
    lost.Connect("nowhere.invalid", cut.Port);
    cut.Between.IsCut = true;
    stopped.Server.Stop();

    const std::vector<UdpManager*> all{&cut.Client, &cut.Server, &stopped.Client, &lonely, &stranger, &lost};
    EXPECT_TRUE(PollUntil(all, [&] { return std::ranges::all_of(cases, [](auto& c) { return c.Times > 0; }); }));
    PollUntil(all, [] { return false; }, 500); // none comes twice
    for (auto& c : cases)
        EXPECT_EQ(c.Times, 1) << c.Name;
    EXPECT_EQ(requests, 0);
}

// By the wall clock each of its steps would cut all connections. See enet_time_get in udp_host.cpp.
TEST(UdpManager, TheLibraryGoesByTheSteadyClock)
{
    const std::unique_ptr<ENetHost, decltype(&enet_host_destroy)> host(enet_host_create(nullptr, 1, 1, 0, 0),
                                                                       enet_host_destroy);
    enet_host_service(host.get(), nullptr, 0);
    EXPECT_LT(static_cast<std::uint32_t>(MillisecondsSince(Clock::time_point())) - host->serviceTime, 60'000u);
}

TEST(UdpManager, ABusyMainThreadLosesNothing)
{
    Pair pair(Settings);
    int ends = 0, received = 0;
    for (UdpManager* manager : {&pair.Server, &pair.Client})
        manager->PeerDisconnected.Add([&](const PeerPointer&, DisconnectReason) { ++ends; });
    pair.Server.DataReceived.Add([&](const PeerPointer&, auto, DeliveryMethod) { ++received; });

    pair.ToServer->Send(Bytes{1}, DeliveryMethod::ReliableOrdered);
    std::this_thread::sleep_for(milliseconds(5000));
    pair.ToServer->Send(Bytes{2}, DeliveryMethod::ReliableOrdered);
    EXPECT_TRUE(pair.Poll([&] { return received == 2; }));
    EXPECT_EQ(ends, 0);
}

TEST(UdpManager, ReconnectsInsideTheDisconnectEvent)
{
    Pair pair;
    const int port = FreePort();
    UdpManager second(Patient);
    second.Listen(port);
    Bytes heard;
    second.DataReceived.Add([&](const PeerPointer&, std::span<const std::uint8_t> bytes, DeliveryMethod) {
        heard.assign(bytes.begin(), bytes.end());
    });

    std::unique_ptr<UdpManager> next;
    int ends = 0;
    pair.Client.PeerDisconnected.Add([&](const PeerPointer& peer, DisconnectReason) {
        ++ends;
        pair.Client.Stop();
        peer->Send(Bytes{1}, DeliveryMethod::ReliableOrdered); // ignored
        next = std::make_unique<UdpManager>(Patient);
        const auto server = next->Connect("localhost", port);
        server->Send(Bytes{2}, DeliveryMethod::Unreliable); // dropped, as there is no connection yet
        server->Send(Bytes{3}, DeliveryMethod::ReliableOrdered);
    });
    pair.Server.Stop();
    EXPECT_TRUE(PollUntil({&pair.Client, &second}, [&] { return !heard.empty(); }));
    EXPECT_EQ(heard, Bytes{3});
    EXPECT_EQ(ends, 1);

    // the port is free again
    pair.Client.Poll();
    UdpManager(Settings).Listen(pair.Port);
    EXPECT_THROW(UdpManager(Settings).Listen(port), IoError);
}

TEST(UdpManager, AnswersFromTheAddressThatPlayersAsk)
{
    // the system would answer from 127.0.0.1; the second address is another machine's
    for (const auto& [own, asked] : {std::pair("127.0.0.2", "127.0.0.2"), {"192.0.2.1", "127.0.0.1"}})
    {
        UdpManager server(Patient), client(Patient);
        const auto peer = client.Connect(asked, server.Listen(0, own));
        EXPECT_TRUE(PollUntil({&server, &client}, [&] { return peer->State() == ConnectionState::Connected; }, 10000));
    }
}

TEST(UdpManager, SimulatesABadNetwork)
{
    auto bad = Patient;
    bad.SimulateLatency = bad.SimulateLoss = true;
    const int port = FreePort();
    UdpManager server(bad), client(bad);
    std::vector<int> delays;
    int latency = 0;
    const auto start = Clock::now();
    server.DataReceived.Add([&](const PeerPointer&, std::span<const std::uint8_t> bytes, DeliveryMethod) {
        int sentAt = 0;
        std::memcpy(&sentAt, bytes.data(), sizeof sentAt);
        delays.push_back(MillisecondsSince(start) - sentAt);
    });
    client.LatencyUpdated.Add([&](const PeerPointer&, int ms) { latency = ms; });
    server.Listen(port);
    const auto peer = client.Connect("127.0.0.1", port);

    EXPECT_TRUE(PollUntil({&server, &client}, [&] {
        const int now = MillisecondsSince(start);
        Bytes bytes(sizeof now);
        std::memcpy(bytes.data(), &now, sizeof now);
        if (peer->State() == ConnectionState::Connected)
            peer->Send(bytes, DeliveryMethod::Unreliable);
        return latency > 0;
    }));
    ASSERT_FALSE(delays.empty());
    EXPECT_GE(std::ranges::min(delays), 50);
    EXPECT_GT(latency, 50);
}

TEST(UdpManager, RefusesWhatItCannotSend)
{
    UdpManager manager(Settings);
    const auto peer = manager.Connect("127.0.0.1", FreePort());
    EXPECT_THROW(peer->Send(Bytes(1101), DeliveryMethod::Unreliable), ArgumentError);
    EXPECT_THROW(peer->Send(Bytes(65537), DeliveryMethod::ReliableUnordered), ArgumentError);
    EXPECT_THROW(peer->Send(Bytes(1), DeliveryMethod::ReliableSequenced), ArgumentError);
}

TEST(UdpManager, WhatAClientDoesntFetchEndsHisConnection)
{
    Pair pair;
    auto reason = DisconnectReason::ConnectFailed;
    pair.Server.PeerDisconnected.Add([&](const PeerPointer&, DisconnectReason r) { reason = r; });
    pair.ToServer->Send(Bytes{1}, DeliveryMethod::ReliableOrdered);
    for (int i = 0; i < 40; ++i)
        pair.ToClient->Send(Bytes(65536), DeliveryMethod::ReliableOrdered);
    EXPECT_TRUE(pair.Poll([&] { return pair.ToClient->State() == ConnectionState::Disconnected; }));
    EXPECT_EQ(reason, DisconnectReason::Overflow);
}

TEST(UdpManager, UnpolledMessagesEndTheConnectionBeforeTheMemory)
{
    const int port = FreePort();
    UdpManager server(Patient), client(Patient);
    auto reason = DisconnectReason::ConnectFailed;
    server.PeerDisconnected.Add([&](const PeerPointer&, DisconnectReason r) { reason = r; });
    server.Listen(port);
    server.Expect({Player.Name});
    const auto peer = client.Connect("127.0.0.1", port, Player);

    // 20 MB, a quarter more than may wait
    for (int i = 0; i < 320; ++i)
        peer->Send(Bytes(65536), DeliveryMethod::ReliableOrdered);
    EXPECT_TRUE(PollUntil({&client}, [&] { return peer->State() == ConnectionState::Disconnected; }));
    EXPECT_TRUE(PollUntil({&server}, [&] { return reason == DisconnectReason::Overflow; }));
}

// Else every long battle would end so.
TEST(UdpManager, PolledMessagesMakeRoomForMore)
{
    UdpExchange exchange;
    const auto peer = std::make_shared<Peer>(0, "", std::weak_ptr<UdpExchange>());
    for (int i = 0; i < 2; ++i)
    {
        // 20 MB in all, a quarter more than may wait
        EXPECT_TRUE(exchange.Post({.What = UdpEvent::Kind::Received, .From = peer, .Bytes = Bytes(10 << 20)}));
        exchange.TakeEvents();
    }
}

// random bytes, and a connection without a place, each from a port of its own
void SendRubbish(int port, std::minstd_rand& random)
{
    Bytes bytes(random() % 1500);
    std::ranges::generate(bytes, [&] { return static_cast<std::uint8_t>(random()); });
    LocalSocket().Send(bytes, LocalSocket::Local(port));

    ENetHost* host = enet_host_create(nullptr, 1, 4, 0, 0);
    const ENetAddress server{htonl(INADDR_LOOPBACK), static_cast<enet_uint16>(port)};
    enet_host_connect(host, &server, 4, random());
    enet_host_flush(host);
    enet_host_destroy(host);
}

TEST(UdpManager, ForgersBindNoMemoryAndDisturbNobody)
{
    Pair pair;
    Forger forger(pair.Port, Settings.Key);
    ASSERT_TRUE(forger.IsConnected());

    std::minstd_rand random(1);
    const auto before = AllocatedMegabytes();
    for (int i = 0; i < 2000; ++i)
    {
        // two bytes in a million pieces, whose list takes 128 KB; later large messages that never end
        if (i < 1500)
            forger.SendFragment(1 << 20, 2);
        else
            forger.SendFragment(64, 65536);
        if (i % 10 == 0)
            SendRubbish(pair.Port, random);
        if (i % 50 == 0)
            std::this_thread::sleep_for(milliseconds(1));
    }

    bool isHeard = false;
    pair.Server.DataReceived.Add([&](const PeerPointer&, auto, DeliveryMethod) { isHeard = true; });
    pair.ToServer->Send(Bytes{1}, DeliveryMethod::ReliableOrdered);
    EXPECT_TRUE(pair.Poll([&] { return isHeard; }));
    EXPECT_LT(AllocatedMegabytes(), before + 16);
}

TEST(UdpManager, UnfinishedMessagesOfStrangersBindLittle)
{
    const Pair pair;
    const auto before = AllocatedMegabytes();
    std::vector<std::unique_ptr<Forger>> forgers;
    for (int i = 0; i < 20; ++i)
        ASSERT_TRUE(forgers.emplace_back(std::make_unique<Forger>(pair.Port, Settings.Key))->IsConnected());
    for (int number = 0; number < 200; ++number)
    {
        for (auto& forger : forgers)
            for (enet_uint8 channel = 0; channel < 4; ++channel)
                forger->SendWaiting(channel, number, 1100);
        std::this_thread::sleep_for(milliseconds(8)); // or they would be dropped as a flood
    }
    EXPECT_LT(AllocatedMegabytes(), before + 8);
}

TEST(UdpManager, APhoneMayMoveWhileItConnects)
{
    const int port = FreePort();
    Relay between(port);
    between.MovesAt = 2;
    UdpManager server(Patient), client(Patient);
    server.Listen(port);
    const auto peer = client.Connect("127.0.0.1", between.Port());
    EXPECT_TRUE(PollUntil({&server, &client}, [&] { return peer->State() != ConnectionState::Connecting; }));
    EXPECT_EQ(peer->State(), ConnectionState::Connected);
}

TEST(UdpManager, APlaceIsForOneConnection)
{
    Pair pair;
    Forger forger(pair.Port, Settings.Key);
    ASSERT_TRUE(forger.IsConnected());
    EXPECT_FALSE(forger.ConnectsAgain());
}

// Who can forge an address needs few guesses for its slot and session.
TEST(UdpManager, NobodySpeaksInAnothersName)
{
    Pair pair;
    Bytes heard;
    bool hasLeft = false;
    pair.Server.DataReceived.Add([&](const PeerPointer&, std::span<const std::uint8_t> bytes, DeliveryMethod) {
        heard.insert(heard.end(), bytes.begin(), bytes.end());
    });
    pair.Server.PeerDisconnected.Add([&](const PeerPointer&, DisconnectReason) { hasLeft = true; });

    const Bytes message{0x49, 0, 0, 0, 3, 0, 0, 1, 42}, farewell{0x44, 0xFF, 0, 0, 0, 0, 0, 1};
    for (const Bytes& words : {message, farewell})
    {
        heard.clear();
        for (int session = 0; session < 4; ++session)
        {
            Bytes datagram{static_cast<std::uint8_t>(session << 4), 0, 0, 0, 0, 0}; // slot 0, and no seal
            datagram.insert(datagram.end(), words.begin(), words.end());
            pair.Between.Forge(datagram);
        }
        pair.ToServer->Send(Bytes{1}, DeliveryMethod::ReliableOrdered);
        EXPECT_TRUE(pair.Poll([&] { return hasLeft || std::ranges::count(heard, 1) > 0; }));
        EXPECT_EQ(heard, Bytes{1});
        EXPECT_FALSE(hasLeft);
    }
}

// The UDP library stops reading at each of them.
TEST(UdpManager, EmptyDatagramsHoldNobodyUp)
{
    Pair pair;
    bool isHeard = false;
    pair.Server.DataReceived.Add([&](const PeerPointer&, auto, DeliveryMethod) { isHeard = true; });
    const LocalSocket stranger;
    for (int i = 0; i < 500; ++i)
        stranger.Send({}, LocalSocket::Local(pair.Port));
    pair.ToServer->Send(Bytes{1}, DeliveryMethod::ReliableOrdered);
    EXPECT_TRUE(pair.Poll([&] {
        std::this_thread::sleep_for(milliseconds(33)); // as a server's frames follow each other
        return isHeard || pair.ToServer->State() == ConnectionState::Disconnected;
    }));
    EXPECT_TRUE(isHeard);
}

// The UDP library puts its checksum on top of the size that it was told.
TEST(UdpManager, MessagesMayFillADatagram)
{
    Pair pair;
    int received = 0;
    pair.Server.DataReceived.Add([&](const PeerPointer&, auto, DeliveryMethod) { ++received; });
    for (std::size_t size = 585; size < 595; ++size)
    {
        received = 0;
        for (int i = 0; i < 2; ++i)
            pair.ToServer->Send(Bytes(size), DeliveryMethod::ReliableOrdered);
        EXPECT_TRUE(
            pair.Poll([&] { return received == 2 || pair.ToServer->State() == ConnectionState::Disconnected; }));
        ASSERT_EQ(received, 2) << size;
    }
}

// The UDP library keeps them in a list, and walks it for each further one.
TEST(UdpManager, EarlyMessagesTakeNobodysTime)
{
    Pair pair;
    Forger forger(pair.Port, Settings.Key);
    const std::clock_t start = std::clock();
    for (int ahead = 1; ahead < 28000; ahead += 32)
        forger.SendEarly(ahead);
    for (int i = 0; i < 5000; ++i)
    {
        forger.SendEarly(1);
        std::this_thread::sleep_for(std::chrono::microseconds(20));
    }

    bool isHeard = false;
    pair.Server.DataReceived.Add([&](const PeerPointer&, auto, DeliveryMethod) { isHeard = true; });
    pair.ToServer->Send(Bytes{1}, DeliveryMethod::ReliableOrdered);
    EXPECT_TRUE(pair.Poll([&] { return isHeard; }));
    EXPECT_LT(std::clock() - start, 5 * CLOCKS_PER_SEC);
}

}
}
