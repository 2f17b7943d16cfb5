// What the battle connection costs its server: silent players, input frames, crowds, forgers.

#include "allocations.h"
#include "bar.h"

#include "engine/describe/type_table.h"
#include "engine/net/message_compression.h"
#include "engine/net/register_types.h"
#include "net/battle/protocol/calls/battle_calls.h"
#include "net/battle/protocol/calls/commands_call.h"
#include "net/battle/protocol/events/world_events.h"
#include "net/battle/protocol/message_union.h"
#include "net/battle/protocol/register_types.h"
#include "net/battle/transport/battle_frame.h"
#include "net/battle/transport/client.h"
#include "net/battle/transport/global_udp_network.h"
#include "net/battle/transport/server.h"
#include "tests/support/relay.h"

#include <algorithm>
#include <chrono>
#include <random>
#include <thread>

using namespace Api;
using namespace Api::Protocol::Message;
using namespace std::chrono_literals;
using Lib::Engine::Guid;
using Mechanic::Battle::Impl::Shared::Component::Commands::CommandsCall;

namespace
{

bool allHold = true;

void Show(const char* what, double figure, double limit, const char* unit = "")
{
    allHold &= PrintBar(what, figure, limit, unit);
}

struct Listener final : Lib::Net::IConnectionListener
{
    void HandleConnected() override { ++Connected; }
    void HandleDisconnected(bool) override {}
    void HandleLatency(int) override {}

    int Connected = 0;
};

struct Domain final : IRoutingDomain
{
    explicit Domain(int& calls) : Calls(calls) {}
    bool ProcessCall(const SharedCall&) override { return ++Calls > 0; }

    int& Calls;
};

// Server and players have a network each, so that the server's can be measured alone.
struct Battle
{
    Battle() : Resource(Network.CreateServerResource(static_cast<std::uint32_t>(Port), "127.0.0.1"))
    {
        Resource->OnConnect.Add([this](auto&, auto&) { ++Registered; });
        Unbind = Server(Resource).BindRouter(std::make_shared<Router>(Router::DomainList{[this](auto&, auto& writer) {
            Writer = writer;
            return std::make_unique<Domain>(Calls);
        }}));
    }
    ~Battle() { Unbind(); }

    void Join(int count)
    {
        const auto address = Players.CreateClientResource("127.0.0.1", static_cast<std::uint32_t>(Port));
        for (int i = 0; i < count; ++i)
            Humans.push_back(Guid::New());
        Resource->Expect(Humans);
        for (int i = 0; i < count; ++i)
            Clients.push_back(std::make_unique<Client>(Humans[Clients.size()], address, Connections));
        const int all = Connections.Connected + count;
        RunUntil([&] { return Connections.Connected == all; });
    }

    void RunUntil(const std::function<bool()>& isDone)
    {
        for (; !isDone(); std::this_thread::sleep_for(1ms))
        {
            Network.Process();
            Players.Process();
        }
    }

    int Port = Lib::Engine::FreePort();
    int Calls = 0, Registered = 0;
    Lib::Net::GlobalUdpNetwork Network, Players;
    std::shared_ptr<Lib::Net::IServerResource> Resource;
    std::shared_ptr<EventWriter> Writer;
    Lib::Engine::Delegate<void()> Unbind;
    Listener Connections;
    std::vector<Guid> Humans;
    std::vector<std::unique_ptr<Client>> Clients;
};

void MeasureSilence()
{
    Battle battle;
    battle.Join(30);
    std::size_t allocations = 0;
    const auto start = std::chrono::steady_clock::now();
    for (int frame = 0; std::chrono::steady_clock::now() - start < 3s; ++frame, std::this_thread::sleep_for(5ms))
    {
        const std::size_t before = ThreadAllocationCount;
        battle.Network.Process();
        battle.Players.Process();
        // in the first second the buffers grow
        if (frame > 200)
            allocations += ThreadAllocationCount - before;
    }
    Show("Process with 30 silent players, allocations", static_cast<double>(allocations), 0);
}

void MeasureInput()
{
    Battle battle;
    battle.Join(1);
    const SharedCall call = std::make_shared<CommandsCall>();
    constexpr int frames = 500;
    std::size_t allocations = 0;
    for (int i = 0; i < frames; ++i)
    {
        battle.Clients[0]->Call(call, DeliveryMethod::ReliableOrdered);
        for (const int before = battle.Calls; battle.Calls == before; std::this_thread::sleep_for(100us))
        {
            const std::size_t count = ThreadAllocationCount;
            battle.Network.Process();
            // the first call registers the player
            if (i > 0)
                allocations += ThreadAllocationCount - count;
        }
    }
    Show("an input frame until its reply, allocations", static_cast<double>(allocations) / (frames - 1), 8);
}

// One player's calls, far more than anybody can mean.
void MeasureFloodOfCalls()
{
    Battle battle;
    battle.Join(1);
    const SharedCall call = std::make_shared<CommandsCall>();
    for (int i = 0; i < 10'000; ++i)
        battle.Clients[0]->Call(call, DeliveryMethod::ReliableOrdered);
    std::this_thread::sleep_for(1s);

    const double start = ThreadSeconds();
    battle.Network.Process();
    Show("Process with 10,000 waiting calls", (ThreadSeconds() - start) * 1e3, 10, "ms");
}

double TimePerRoutedCall(int players)
{
    int calls = 0;
    Router router({[&](auto&, auto&) { return std::make_unique<Domain>(calls); }});
    std::vector<Guid> ids(static_cast<std::size_t>(players));
    for (Guid& id : ids)
        router.AddConnection(id = Guid::New(), nullptr);

    const SharedCall call = std::make_shared<CommandsCall>();
    std::size_t next = 0;
    return FastestCall(10, 200'000, [&] { router.ProcessCall(ids[next++ % ids.size()], call); }) * 1e9;
}

void MeasureRouting()
{
    const double one = TimePerRoutedCall(1), many = TimePerRoutedCall(1000);
    std::printf("%.1f ns to route a call for one player, %.1f ns among 1,000\n", one, many);
    Show("time to route a call among 1,000 players, against 1", many / one, 3, "times");
}

// The largest snapshot, when nothing in it can be compressed.
void MeasureSnapshot()
{
    Battle battle;
    std::size_t length = 0;
    Lib::Engine::UdpManager player(Lib::Net::GlobalUdp::MakeUdpSettings());
    player.DataReceived.Add([&](auto&, std::span<const std::uint8_t> frame, DeliveryMethod method) {
        if (method == DeliveryMethod::Sequenced)
            length = frame.size();
    });
    const Guid self = Guid::New();
    const auto server = player.Connect("127.0.0.1", battle.Port, {self, self});
    const auto runUntil = [&](auto isDone) {
        battle.RunUntil([&] {
            player.Poll();
            return isDone();
        });
    };

    const auto id = self.ToBytes();
    std::vector<std::uint8_t> frame(id.begin(), id.end());
    frame.resize(Lib::Net::GlobalUdp::CallHeaderBytes);
    server->Send(frame, DeliveryMethod::ReliableOrdered);
    runUntil([&] { return battle.Writer != nullptr; });

    std::vector<std::uint8_t> payload(488);
    std::ranges::generate(payload, [random = std::minstd_rand(1)] mutable { return std::uint8_t(random() >> 8); });
    const SharedEvent event = std::make_shared<Events::SnapshotAndSchemasEvent>(std::move(payload), 1'000'000);
    battle.Writer->Send(event, EVENTS.DeliveryOf(*event));
    runUntil([&] { return length > 0; });
    Show("frame of a snapshot with 488 random bytes", static_cast<double>(length), 531, "bytes");
}

// A connection that gives each call another player's id.
void MeasureForger()
{
    Battle battle;
    Lib::Engine::UdpManager forger(Lib::Net::GlobalUdp::MakeUdpSettings());
    const Guid self = Guid::New();
    const auto server = forger.Connect("127.0.0.1", battle.Port, {self, self});
    for (int i = 0; i < 10'000; ++i)
    {
        const auto id = (i == 0 ? self : Guid::New()).ToBytes();
        std::vector<std::uint8_t> frame(id.begin(), id.end());
        frame.resize(Lib::Net::GlobalUdp::CallHeaderBytes);
        const auto call = CALLS.Write(std::make_shared<Calls::BattleInvalidateCall>().get());
        frame.insert(frame.end(), call.begin(), call.end());
        server->Send(frame, DeliveryMethod::ReliableOrdered);
    }
    const auto end = std::chrono::steady_clock::now() + 1s;
    battle.RunUntil([&] {
        forger.Poll();
        return std::chrono::steady_clock::now() > end;
    });
    Show("players registered by 10,000 ids of one connection", battle.Registered ? battle.Registered : 1e9, 1);
}

// A stranger's calls that are small on the wire and as long as can be when unpacked, beside a player's input frames.
void MeasurePackedFlood()
{
    Battle battle;
    battle.Join(1);
    Lib::Engine::UdpManager stranger(Lib::Net::GlobalUdp::MakeUdpSettings());
    const Guid self = Guid::New();
    const auto server = stranger.Connect("127.0.0.1", battle.Port, {self, self});

    // a call of newer players, with 65,000 empty fields
    std::vector<std::uint8_t> message{0x92, 0x09, 0xDC, 0xFD, 0xE8};
    message.resize(message.size() + 65'000, 0xC0);
    const auto id = self.ToBytes();
    std::vector<std::uint8_t> frame(id.begin(), id.end());
    frame.resize(Lib::Net::GlobalUdp::CallHeaderBytes);
    std::ranges::copy(Lib::Engine::PackMessage(message), std::back_inserter(frame));

    constexpr int inputFrames = 100;
    int arrived = 0;
    battle.Resource->OnRequest.Add([&](const Guid& player, auto&, auto&) { arrived += player.ToBytes() != id; });
    for (int i = 0; i < 1000; ++i)
        server->Send(frame, DeliveryMethod::ReliableOrdered);
    for (int i = 0; i < inputFrames; ++i)
        battle.Clients[0]->Call(std::make_shared<CommandsCall>(), DeliveryMethod::Unreliable);
    std::this_thread::sleep_for(2s);

    const double start = ThreadSeconds();
    battle.Network.Process();
    Show("Process with 1,000 packed calls of 65 KB", (ThreadSeconds() - start) * 1e3, 5, "ms");
    Show("input frames of another player lost meanwhile", inputFrames - arrived, 0);
}

}

int main()
{
    Lib::Engine::RegisterNetTypes(Lib::Engine::Types());
    Api::Protocol::RegisterProtocolTypes(Lib::Engine::Types());
    Lib::Engine::Types().Seal();

    MeasureSilence();
    MeasureInput();
    MeasureFloodOfCalls();
    MeasureRouting();
    MeasureSnapshot();
    MeasureForger();
    MeasurePackedFlood();
    return allHold ? 0 : 1;
}
