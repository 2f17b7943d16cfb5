#include "engine/loop/frame_loop.h"
#include "engine/net/message_compression.h"
#include "engine/net/udp_manager.h"
#include "net/battle/protocol/calls/battle_calls.h"
#include "net/battle/protocol/calls/commands_call.h"
#include "net/battle/protocol/events/state_events.h"
#include "net/battle/protocol/message_union.h"
#include "net/battle/transport/battle_frame.h"
#include "net/battle/transport/client.h"
#include "net/battle/transport/global_udp_network.h"
#include "net/battle/transport/peer_log.h"
#include "net/battle/transport/server.h"
#include "tests/net/battle/transport/battle_types.h"
#include "tests/support/own_folders.h"
#include "tests/support/recorded_log.h"
#include "tests/support/relay.h"

#include <algorithm>
#include <gtest/gtest.h>

namespace Api
{
namespace
{

using namespace Protocol::Message;
using namespace std::chrono_literals;
using Lib::Engine::Guid;
using Lib::Engine::Relay;
using Lib::Net::Payload;
using Mechanic::Battle::Impl::Shared::Component::Commands::CommandsCall;

using Notes = std::vector<std::string>;

std::string NameOf(const auto& message)
{
    if (!message)
        return "nothing";
    const auto& content = *message;
    return Lib::Engine::ShortTypeName(typeid(content));
}

// Answers the call for the battle's state, and refuses what a battle refuses.
struct Domain final : IRoutingDomain
{
    Domain(Notes& notes, std::shared_ptr<EventWriter> writer) : Heard(notes), Player(std::move(writer)) {}
    ~Domain() override { Heard.push_back("server: player's end"); }

    bool ProcessCall(const SharedCall& call) override
    {
        Heard.push_back("server: " + NameOf(call));
        if (!call || dynamic_cast<const Calls::MatchingInvalidateCall*>(call.get()))
            return false;
        if (dynamic_cast<const Calls::BattleInvalidateCall*>(call.get()))
            Player->Send(std::make_shared<Events::BattleStateEvent>(), DeliveryMethod::ReliableOrdered);
        return true;
    }

    Notes& Heard;
    std::shared_ptr<EventWriter> Player;
};

void PassSeconds(int seconds)
{
    for (int i = 0; i < seconds; ++i)
        Lib::Engine::RunFrame(1);
}

struct BattleNetworkTest : testing::Test
{
    BattleNetworkTest()
    {
        AddBattleMessageTypes();
        const RecordedLog quiet;
        Resource = Network.CreateServerResource(static_cast<std::uint32_t>(Port), "127.0.0.1");
        Unbind = Server(Resource).BindRouter(Routes);
    }
    ~BattleNetworkTest() override
    {
        const RecordedLog quiet;
        Unbind();
        Resource->Dispose();
    }

    void RunUntil(const std::function<bool()>& isDone)
    {
        const auto limit = std::chrono::steady_clock::now() + 2min;
        for (; !isDone(); std::this_thread::sleep_for(1ms))
        {
            ASSERT_LT(std::chrono::steady_clock::now(), limit) << "it never happened";
            Network.Process();
        }
    }

    const OwnFolders Folders; // for the device's secret
    const int Port = Lib::Engine::FreePort();
    Notes Heard;
    bool BuilderFails = false;
    Lib::Net::GlobalUdpNetwork Network;
    std::shared_ptr<Lib::Net::IServerResource> Resource;
    std::shared_ptr<Router> Routes = std::make_shared<Router>(Router::DomainList{[this](auto&, auto& writer) {
        if (BuilderFails)
            throw Lib::Engine::InvalidOperationError("no place");
        Heard.push_back("server: new player");
        return std::make_unique<Domain>(Heard, writer);
    }});
    Lib::Engine::Delegate<void()> Unbind;
};

struct Reconnector final : Lib::Net::IConnectionListener
{
    explicit Reconnector(Notes& notes) : Heard(notes) {}
    void HandleConnected() override { Heard.push_back("client: connected"); }
    void HandleDisconnected(bool isReconnectNeeded) override
    {
        Heard.push_back(isReconnectNeeded ? "client: lost" : "client: closed");
        if (isReconnectNeeded)
            Player->Connect();
    }
    void HandleLatency(int milliseconds) override { Latency = milliseconds; }

    Notes& Heard;
    Client* Player = nullptr;
    int Latency = 0;
};

struct EventListener final : IBattleEventListener
{
    explicit EventListener(Notes& notes) : Heard(notes) {}
    void HandleServerEvent(const SharedEvent& event) override { Heard.push_back("client: " + NameOf(event)); }
    void HandleConnectionUpdate() override { Heard.push_back("client: connection is new"); }

    Notes& Heard;
};

TEST_F(BattleNetworkTest, APlayerComesBackAfterALoss)
{
    const RecordedLog log;
    Relay relay(Port);
    relay.IsCut = true; // however slow this thread is, its first calls come before the connection
    Reconnector connections(Heard);
    const Guid player = Guid::New();
    Resource->Expect({player});
    Client client(player, Network.CreateClientResource("127.0.0.1", static_cast<std::uint32_t>(relay.Port())),
                  connections);
    connections.Player = &client;
    EventListener listener(Heard);
    client.AddListener(listener);
    const auto heard = [&](std::size_t count) { return [this, count] { return Heard.size() >= count; }; };

    // of calls made while connecting only the reliable ones arrive
    EXPECT_TRUE(client.Call(std::make_shared<CommandsCall>(), DeliveryMethod::Unreliable));
    EXPECT_TRUE(client.Call(std::make_shared<Calls::BattleInvalidateCall>(), DeliveryMethod::ReliableOrdered));
    relay.IsCut = false;
    RunUntil(heard(4));
    RunUntil([&] { return connections.Latency > 0; });

    relay.IsCut = true;
    RunUntil(heard(5));
    EXPECT_TRUE(client.IsConnected()) << "the next attempt is under way";
    relay.IsCut = false;
    RunUntil(heard(7));
    client.Call(std::make_shared<Calls::BattleInvalidateCall>(), DeliveryMethod::ReliableOrdered);
    RunUntil(heard(9));

    client.Disconnect(false);
    EXPECT_FALSE(client.Call(std::make_shared<Calls::BattleInvalidateCall>(), DeliveryMethod::ReliableOrdered));
    Unbind();
    EXPECT_EQ(Heard, (Notes{
                         "client: connected",
                         "server: new player",
                         "server: BattleInvalidateCall",
                         "client: BattleStateEvent",
                         "client: lost",
                         "client: connected",
                         "client: connection is new",
                         "server: BattleInvalidateCall",
                         "client: BattleStateEvent",
                         "client: closed",
                         "server: player's end",
                     }));
}

// Talks to the server frame by frame.
struct BarePlayer
{
    BarePlayer(BattleNetworkTest& test, int port, const Guid& self = Guid::New(), const std::string& watchword = {})
        : Test(test),
          Self(self)
    {
        Manager.DataReceived.Add([this](auto&, std::span<const std::uint8_t> frame, DeliveryMethod) {
            if (frame.size() == 17)
                Replies[Guid::FromBytes(frame.first<16>())] = frame.back();
            else
                ++Events;
        });
        Server = Manager.Connect("127.0.0.1", port, {Self, Guid(), watchword});
    }

    Guid Send(const Guid& player, const Payload& call, std::size_t cut = 0)
    {
        const Guid request = Guid::New();
        const auto id = player.ToBytes(), requestId = request.ToBytes();
        Payload frame(id.begin(), id.end());
        frame.insert(frame.end(), {1, 0, 0, 0});
        frame.insert(frame.end(), requestId.begin(), requestId.end());
        frame.insert(frame.end(), call.begin(), call.end());
        frame.resize(frame.size() - cut);
        Server->Send(frame, DeliveryMethod::ReliableOrdered);
        return request;
    }

    // 1 and 0 as the server answers, -1 when a later call is answered and this one never is
    int AnswerTo(const Guid& player, const Payload& call, std::size_t cut = 0)
    {
        const Guid request = Send(player, call, cut);
        const Guid next = Send(Self, CALLS.Write(std::make_shared<Calls::BattleSettingsCall>().get()));
        Test.RunUntil([&] {
            Manager.Poll();
            return Replies.contains(next);
        });
        EXPECT_EQ(Replies[next], 1);
        return Replies.contains(request) ? Replies[request] : -1;
    }

    BattleNetworkTest& Test;
    const Guid Self;
    Lib::Engine::UdpManager Manager{Lib::Net::GlobalUdp::MakeUdpSettings()};
    std::shared_ptr<Lib::Engine::Peer> Server;
    std::map<Guid, int> Replies;
    int Events = 0;
};

TEST_F(BattleNetworkTest, RefusesABadCallAndAnswersTheNext)
{
    const std::string skipped = "Error: [Server]: Skipping message, because ";
    const std::string noRoute = " - Route not found!";
    const Payload good = CALLS.Write(std::make_shared<Calls::BattleConfirmPositionCall>().get());
    BarePlayer player(*this, Port);
    const Guid self = player.Self, other = Guid::New();

    const struct
    {
        const char* What;
        Guid Player;
        Payload Call;
        int Answer;
        std::string Line; // part of it
        std::size_t Cut = 0;
    } cases[] = {
        {"a call", self, good, 1, ""},
        {"more fields than we know", self, {0x92, 0x03, 0x92, 0x01, 0xA1, 'x'}, 1, ""},
        {"a frame that is too short", self, {}, -1, "", 1},
        {"no body", self, {}, -1, skipped},
        {"an unfinished call", self, {0x92, 0x03}, -1, skipped},
        {"three parts",
         self,
         {0x93, 0x03, 0x90, 0x90},
         -1,
         skipped + "Invalid Union data was detected. Type:global::Api.Protocol.Message.Calls.IBaseCall"},
        {"damaged compression", self, {0xC7, 0x06, 99, 0xD2, 0, 0, 0, 100, 0xFF}, -1, skipped},
        {"no message", self, {0xC0}, 0, "call none" + noRoute},
        {"no record", self, {0x92, 0x03, 0xC0}, 0, "call none" + noRoute},
        {"a call of newer players", self, {0x92, 0x09, 0x91, 0x01}, 0, "call none" + noRoute},
        {"a call that no battle takes", self, {0x92, 0x00, 0x90}, 0, "call MatchingInvalidateCall" + noRoute},
        {"somebody else's call", other, good, -1, "speaks for a player who is not its own"},
        {"nobody's call", Guid(), good, -1, "speaks for a player who is not its own"},
    };
    {
        const RecordedLog quiet;
        player.AnswerTo(self, good);
    }
    for (const auto& c : cases)
    {
        PassSeconds(61); // or he would have used up his lines
        const RecordedLog log;
        EXPECT_EQ(player.AnswerTo(c.Player, c.Call, c.Cut), c.Answer) << c.What;
        EXPECT_EQ(log.Lines().size(), c.Line.empty() ? 0u : 1u) << c.What;
        if (!log.Lines().empty())
            EXPECT_NE(log.Lines()[0].find(c.Line), std::string::npos) << c.What << ": " << log.Lines()[0];
    }
    EXPECT_EQ(std::ranges::count(Heard, "server: new player"), 1);
}

TEST_F(BattleNetworkTest, DropsAFloodOfPackedCallsAndForgivesIt)
{
    // the call for the settings, with bytes behind it that nobody reads
    Payload call = CALLS.Write(std::make_shared<Calls::BattleSettingsCall>().get());
    const Payload small = call;
    call.resize(Lib::Engine::LongestMessage);
    const Payload packed = Lib::Engine::PackMessage(call);

    const Guid self = Guid::New();
    Resource->Expect({self}); // of a stranger it keeps so little ahead of a gap that a flood would stop him for good
    BarePlayer player(*this, Port, self);
    const RecordedLog log;
    const auto warnings = [&] {
        return std::ranges::count_if(log.Lines(), [](auto& line) { return line.contains("Calls are dropped"); });
    };
    RunUntil([&] {
        for (int i = 0; i < 10; ++i)
            player.Send(player.Self, packed);
        return warnings() > 0;
    });

    std::vector<Guid> requests;
    RunUntil([&] {
        requests.push_back(player.Send(player.Self, small));
        player.Manager.Poll();
        return std::ranges::any_of(requests, [&](auto& request) { return player.Replies.contains(request); });
    });
    EXPECT_LE(warnings(), Lib::Net::PeerLog::LinesPerPeer);
}

TEST_F(BattleNetworkTest, EventsGoWhereThePlayerCalledLast)
{
    const RecordedLog log;
    const Payload ask = CALLS.Write(std::make_shared<Calls::BattleInvalidateCall>().get());
    BarePlayer before(*this, Port), after(*this, Port, before.Self);
    const auto runBoth = [&](const int& events, int count) {
        RunUntil([&] {
            before.Manager.Poll();
            after.Manager.Poll();
            return events >= count;
        });
    };

    before.Send(before.Self, ask);
    runBoth(before.Events, 1);
    after.Send(after.Self, ask);
    runBoth(after.Events, 1);
    before.Send(before.Self, ask);
    runBoth(before.Events, 2);
    EXPECT_EQ(after.Events, 1);
    EXPECT_EQ(std::ranges::count(Heard, "server: new player"), 1);
}

TEST_F(BattleNetworkTest, RemembersOnlyWhomItExpects)
{
    const RecordedLog log;
    const Guid hero = Guid::New();
    const Payload call = CALLS.Write(std::make_shared<Calls::BattleSettingsCall>().get());
    const auto count = [&](const char* note) { return std::ranges::count(Heard, note); };
    const auto comeAndGo = [&](const Guid& self) {
        auto peer = std::make_unique<BarePlayer>(*this, Port, self);
        peer->AnswerTo(self, call);
        const auto lines = log.Lines().size();
        peer.reset();
        RunUntil([&] { return log.Lines().size() > lines; });
    };

    Resource->Expect({hero});
    comeAndGo(hero);
    comeAndGo(hero);
    EXPECT_EQ(count("server: new player"), 1);
    comeAndGo(Guid::New());
    EXPECT_EQ(count("server: player's end"), 1);
    Resource->Expect({});
    EXPECT_EQ(count("server: player's end"), 2);
}

TEST_F(BattleNetworkTest, AHumanOfTheBattleKnowsItsId)
{
    const RecordedLog log;
    const Guid hero = Guid::New(), early = Guid::New();
    const Payload call = CALLS.Write(std::make_shared<Calls::BattleSettingsCall>().get());
    const auto count = [&](const char* note) { return std::ranges::count(Heard, note); };

    // both before the server knows its battle
    BarePlayer squatter(*this, Port, hero), waiting(*this, Port, early, "battle");
    squatter.AnswerTo(hero, call);
    waiting.AnswerTo(early, call);
    const int before = squatter.Replies.size();
    squatter.Send(hero, call);
    Resource->Expect({hero, early}, "battle");
    EXPECT_EQ(count("server: player's end"), 1);

    BarePlayer player(*this, Port, hero, "battle");
    EXPECT_EQ(player.AnswerTo(hero, call), 1);
    EXPECT_EQ(waiting.AnswerTo(early, call), 1);
    squatter.Manager.Poll();
    EXPECT_EQ(squatter.Replies.size(), before);
    EXPECT_EQ(count("server: new player"), 3);
    EXPECT_EQ(count("server: player's end"), 1);
}

TEST(PeerLog, AdmitsFewLinesInAMinuteAndCountsTheRest)
{
    using Lib::Net::PeerLog;
    PassSeconds(62); // other tests may have written lines
    const RecordedLog log;
    const Guid forger = Guid::New();
    int own = 0, others = 0;
    for (int i = 0; i < 1000; ++i)
        own += PeerLog::Admits(forger);
    for (int i = 0; i < 1000; ++i)
        others += PeerLog::Admits(Guid::New());
    EXPECT_EQ(own, 5);
    EXPECT_EQ(others, 195);

    PassSeconds(62);
    EXPECT_EQ(log.Lines(), Notes{"Warning: [Server] 1800 more lines about peers were left out in the last minute."});
    EXPECT_TRUE(PeerLog::Admits(forger));
}

TEST_F(BattleNetworkTest, APlayerWithoutARouteIsTriedAgain)
{
    const RecordedLog log;
    BuilderFails = true;
    BarePlayer player(*this, Port);
    player.Send(player.Self, {0xC0});
    RunUntil([&] { return std::ranges::count(log.Lines(), "Exception: no place") > 0; });
    BuilderFails = false;
    EXPECT_EQ(player.AnswerTo(player.Self, {0x92, 0x03, 0x90}), 1);
}

TEST_F(BattleNetworkTest, ATakenPortIsTheCallersError)
{
    const RecordedLog log;
    EXPECT_THROW(Network.CreateServerResource(static_cast<std::uint32_t>(Port), "127.0.0.1"), Lib::Engine::IoError);
    EXPECT_EQ(log.Lines(), Notes{});
}

}
}
