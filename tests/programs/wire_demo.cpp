// wire_demo serve               listens like a battle server, prints the first call of each kind that a player makes,
//                               and answers a call for the battle's state with one event of every kind
// wire_demo play --players 10   joins it, makes every call and prints what comes back
//
//   --port N       5555 unless given
//   --seconds N    play: how long at least; freeze or restart the server meanwhile
//   -badNetwork    messages take longer and datagrams get lost, as with the developers' settings
//   -hostile       play: also send damaged calls, from as many connections
//
// Run it where content/ is. `play` exits with 0 when each player got all events as they were sent.

#include "config/abilities/ability_config.h"
#include "config/abilities/card_config.h"
#include "config/abilities/consumable_config.h"
#include "config/actors/actor_config.h"
#include "config/classes/player_class_config.h"
#include "config/items/item_color_config.h"
#include "config/items/item_configs.h"
#include "config/items/item_model_config.h"
#include "config/loot/loot_config.h"
#include "config/stats/stat_config.h"
#include "core/basis/command_line_parser.h"
#include "engine/assets/value_writer.h"
#include "engine/base/process.h"
#include "engine/base/type_name.h"
#include "net/battle/protocol/calls/battle_calls.h"
#include "net/battle/protocol/calls/commands_call.h"
#include "net/battle/protocol/message_union.h"
#include "net/battle/transport/battle_frame.h"
#include "net/battle/transport/client.h"
#include "net/battle/transport/global_udp_network.h"
#include "net/battle/transport/server.h"
#include "start_up.h"
#include "tests/net/battle/sample_values.h"
#include "tests/support/simulated_network.h"

#include <algorithm>
#include <chrono>
#include <csignal>
#include <cstdio>
#include <deque>
#include <random>
#include <set>
#include <thread>

using namespace Api;
using namespace Api::Protocol::Message;
using namespace std::chrono_literals;
using Clock = std::chrono::steady_clock;
using Lib::Basis::CommandLineParser;
using Lib::Engine::Format;
using Lib::Engine::Guid;

namespace
{

// Plays one side of a battle connection, server or players, so that the message types cross the
// wire and can be compared. Both sides build their samples with SamplesOf: the server answers a
// BattleInvalidateCall with its set of events, and each Player holds what arrives against its own
// set. That needs SampleValues to fill a type alike in both processes. Serve and Play drive the
// network by calling Process in a loop, and this flag ends either loop. Run loads the assets
// first, because events and calls are printed with the names of configs.
volatile std::sig_atomic_t isInterrupted = 0;

// An asset's number stands for its name.
template <class TConfig>
void ShowNamesOf()
{
    using Id = Lib::Engine::Resources::ResourceId<TConfig>;
    // It is static because the type's entry keeps a pointer to it; there is one for each TConfig.
    // Only the writing is replaced, and reading stays as it is for all ids.
    static const Lib::Engine::TextOps names{
        .Write = [](const void* id) { return static_cast<const Id*>(id)->Resource()->Name(); },
        .Read = Lib::Engine::Resources::ResourceIdText.Read,
    };
    // This changes the text of the id type for the whole process, so it has to come before the
    // first TextOf.
    Lib::Engine::TypeData<Id>.Text = &names;
}

void LoadAssets()
{
    using namespace Mechanic::Battle::Impl::Shared::Configs;

    StartGameContent("content");
    // The names are looked up through the loaded configs, so a failure stops the program here and
    // not in the middle of printing a message.
    if (!LoadGameConfigs())
        throw Lib::Engine::Error("The configs can't be loaded.");
    ShowNamesOf<AWearableMetaItemConfig>();
    ShowNamesOf<AItemModelConfigBase>();
    ShowNamesOf<ItemColorConfig>();
    ShowNamesOf<CardConfig>();
    ShowNamesOf<ConsumableConfig>();
    ShowNamesOf<Actor::ActorConfig>();
    ShowNamesOf<PlayerClassConfig>();
    ShowNamesOf<LootConfig>();
    ShowNamesOf<AbilityConfig>();
    ShowNamesOf<StatConfig>();
}

template <class TMessage>
std::vector<std::shared_ptr<const TMessage>> SamplesOf(const MessageUnion<TMessage>& messages)
{
    std::vector<std::shared_ptr<const TMessage>> samples;
    for (const auto& member : messages.Members())
    {
        void* record = nullptr;
        // Make returns the owner and sets `record` to the data behind it. Fill writes through
        // `record`, since the sample itself is const. The samples come in the order of Members().
        const auto sample = member.Make(record);
        SampleValues().Fill(record, *member.Record);
        samples.push_back(sample);
    }
    return samples;
}

template <class TMessage>
std::string TextOf(const TMessage& message)
{
    const Lib::Engine::ClassInfo& type = Lib::Engine::TypeOf(message);
    // The cast to const void* gives the address of the whole object, which is what the description
    // of its dynamic type has to start from. The address of a base can differ from it.
    const auto content =
        Lib::Engine::ValueWriter(Lib::Engine::Defaults::Write).Write(dynamic_cast<const void*>(&message), *type.Type);
    return type.Name + " " + WriteJson(content, Lib::Engine::JsonLayout::Compact);
}

// Takes what a battle takes.
class Domain final : public IRoutingDomain
{
public:
    Domain(const Guid& player, std::shared_ptr<EventWriter> writer) : _player(player), _writer(std::move(writer))
    {
        std::printf("%s joins\n", _player.ToString().c_str());
    }

    // Refuses a null call and a MatchingInvalidateCall with false, and accepts all others, whether
    // or not they lead to an answer.
    bool ProcessCall(const SharedCall& call) override
    {
        if (!call || dynamic_cast<const Calls::MatchingInvalidateCall*>(call.get()))
            return false;

        const Calls::IBaseCall& content = *call;
        // typeid of the reference gives the call's dynamic type. insert reports true only for a
        // kind that is new to this player, so later calls of that kind are taken in silence.
        if (_heard.insert(&typeid(content)).second)
            std::printf("%s %s\n", _player.ToString().c_str(), TextOf(content).c_str());
        // This stands outside the check for new kinds: each such call gets the full set again, so
        // a player who missed events or came back can simply ask once more.
        if (dynamic_cast<const Calls::BattleInvalidateCall*>(call.get()))
            for (const SharedEvent& event : SamplesOf(EVENTS))
                _writer->Send(event, EVENTS.DeliveryOf(*event));
        return true;
    }

private:
    const Guid _player;
    const std::shared_ptr<EventWriter> _writer;
    std::set<const std::type_info*> _heard;
};

int Serve(std::uint32_t port)
{
    Lib::Net::GlobalUdpNetwork network;
    const auto resource = network.CreateServerResource(port);
    // The router is given a function that makes the Domain for a player from his id and the writer
    // for his events.
    const auto router = std::make_shared<Router>(Router::DomainList{
        [](const Guid& player, const auto& writer) { return std::make_unique<Domain>(player, writer); }});
    const auto unbind = Server(resource).BindRouter(router);

    for (auto nextReport = Clock::now(); !isInterrupted; std::this_thread::sleep_for(10ms))
    {
        network.Process();
        // The network is processed in every pass, about each 10 ms, while the memory is reported
        // every 10 s. The first report comes at once, since nextReport starts at the present time.
        if (Clock::now() < nextReport)
            continue;
        nextReport = Clock::now() + 10s;
        std::printf("%lld KB in use\n", static_cast<long long>(Lib::Engine::CurrentMemoryUse().Used >> 10));
    }
    // The router is taken off before the resource it is bound to is disposed of.
    unbind();
    resource->Dispose();
    return 0;
}

// Plays without a screen: asks for the battle's state until it is complete, and sends input all the while.
class Player final : public Lib::Net::IConnectionListener, public IBattleEventListener
{
public:
    Player(int number, const std::shared_ptr<Lib::Net::IClientResource>& server)
        : _number(number),
          _client(Guid::New(), server, *this)
    {
        _client.AddListener(*this);
        // calls wait for the connection
        for (const SharedCall& call : SamplesOf(CALLS))
            if (CALLS.DeliveryOf(*call) == DeliveryMethod::ReliableOrdered)
                _client.Call(call, DeliveryMethod::ReliableOrdered);
    }

    // Input goes out in every pass, even when all events are there. The question for the state is
    // repeated at most once a second, and only until the set is complete.
    void Update()
    {
        SendInput();
        if (IsComplete() || Clock::now() < _nextQuestion)
            return;
        _nextQuestion = Clock::now() + 1s;
        AskForState();
    }

    // _got holds distinct kinds, so comparing the sizes is enough. An event with wrong content
    // counts as received too; _isWrong keeps track of that separately.
    bool IsComplete() const { return _got.size() == EVENTS.Members().size(); }
    bool HasFailed() const { return _isWrong || _isGivenUp; }

    void HandleConnected() override
    {
        _losses = 0;
        std::printf("player %d: on connection %d\n", _number, _connection);
    }

    void HandleDisconnected(bool isReconnectNeeded) override
    {
        if (!isReconnectNeeded)
            return;
        std::printf("player %d: lost connection %d\n", _number, _connection);
        // Five losses in a row each lead to a new attempt, and the sixth gives up. A connection
        // that succeeds sets the count back to zero, so a server may be restarted more than once.
        if (_losses == 5)
        {
            _isGivenUp = true;
            std::printf("player %d: the server is gone\n", _number);
            return;
        }
        ++_losses;
        ++_connection;
        _client.Connect();
    }

    void HandleLatency(int) override {}

    void HandleConnectionUpdate() override
    {
        // what came before is old now
        _got.clear();
        // Asks right away, so the new set doesn't have to wait for the next question in Update.
        AskForState();
    }

    void HandleServerEvent(const SharedEvent& event) override
    {
        const Events::IBaseEvent& content = *event;
        // Only the first event of each kind since the last clearing is checked and printed; the
        // repeats that further questions bring are dropped here.
        if (!_got.insert(&typeid(content)).second)
            return;
        // The comparison is made on the written bytes, so the event types need no equality of
        // their own. The whole expected set is searched, so the order of arrival doesn't matter.
        const bool isRight = std::ranges::any_of(
            _expected, [&](const SharedEvent& sent) { return EVENTS.Write(sent.get()) == EVENTS.Write(event.get()); });
        // Once set, this stays set, even over a new connection that clears _got.
        _isWrong |= !isRight;
        std::printf("player %d: %s%s\n", _number, isRight ? "" : "NOT AS SENT: ", TextOf(content).c_str());
    }

private:
    void AskForState()
    {
        _client.Call(std::make_shared<Calls::BattleInvalidateCall>(), DeliveryMethod::ReliableOrdered);
    }

    // Each frame goes out three times, since some get lost.
    void SendInput()
    {
        auto call = std::make_shared<Mechanic::Battle::Impl::Shared::Component::Commands::CommandsCall>();
        call->CommandsSnapshot.Frame = ++_frame;
        call->CommandsSnapshot.MoveDirection = {1, 0};
        _input.push_back(std::move(call));
        // In pass 5 the queue holds frames 3, 4 and 5: frame 3 goes out for the last time and 5
        // for the first, oldest first. A frame is missed only if all three sendings are lost.
        if (_input.size() > 3)
            _input.pop_front();
        for (const SharedCall& frame : _input)
            _client.Call(frame, CALLS.DeliveryOf(*frame));
    }

    const int _number;
    const std::vector<SharedEvent> _expected = SamplesOf(EVENTS);
    int _connection = 1, _losses = 0, _frame = 0;
    bool _isWrong = false, _isGivenUp = false;
    std::set<const std::type_info*> _got;
    std::deque<SharedCall> _input;
    // Starts at the clock's zero point, so the first Update asks without waiting.
    Clock::time_point _nextQuestion;
    // Stands last because its constructor is given *this: the other members are already built when
    // it can first call back, and they are still there while it is being destroyed.
    Client _client;
};

// Has the key, and sends calls with cut ends, flipped bits and foreign players.
class Forger
{
public:
    explicit Forger(std::uint32_t port) : _server(_manager.Connect("127.0.0.1", static_cast<int>(port))) {}

    void Update()
    {
        _manager.Poll();
        const SharedCall& call = _calls[_random() % _calls.size()];
        const auto body = CALLS.Write(call.get());
        // In one case out of four the frame carries a fresh id, otherwise this connection's own.
        const auto id = (_random() % 4 == 0 ? Guid::New() : _self).ToBytes();
        std::vector<std::uint8_t> frame(id.begin(), id.end());
        // A frame is the id, zeros up to the length of the header, and then the written call. It
        // is put together by hand here, without the Client that players use.
        frame.resize(Lib::Net::GlobalUdp::CallHeaderBytes);
        frame.insert(frame.end(), body.begin(), body.end());
        // Flips no to three single bits. The first 16 bytes are spared, so the id chosen above
        // stays whole. % binds tighter than <<, so the mask is one bit from 1 to 128.
        for (auto flips = _random() % 4; flips > 0; --flips)
            frame[16 + _random() % (frame.size() - 16)] ^= static_cast<std::uint8_t>(1 << _random() % 8);
        // Half of the frames are cut to a length from 0 to one byte less than before, which may
        // fall inside the id. The cut comes after the flips, because they count on more than 16
        // bytes.
        if (_random() % 2 == 0)
            frame.resize(_random() % frame.size());
        _server->Send(frame, DeliveryMethod::ReliableOrdered);
    }

private:
    const std::vector<SharedCall> _calls = SamplesOf(CALLS);
    const Guid _self = Guid::New();
    std::minstd_rand _random{std::random_device()()};
    Lib::Engine::UdpManager _manager{Lib::Net::GlobalUdp::MakeUdpSettings()};
    // It must stay below _manager, because members are built in the order of declaration and the
    // constructor connects through it.
    const std::shared_ptr<Lib::Engine::Peer> _server;
};

int Play(std::uint32_t port)
{
    const int count = static_cast<int>(CommandLineParser::GetUIntArgumentValue("--players").value_or(1));
    // Zero unless given, so the run may then end as soon as all players are complete.
    const std::chrono::seconds least(CommandLineParser::GetUIntArgumentValue("--seconds").value_or(0));

    Lib::Net::GlobalUdpNetwork network;
    const auto server = network.CreateClientResource("127.0.0.1", port);
    std::vector<std::unique_ptr<Player>> players;
    std::vector<std::unique_ptr<Forger>> forgers;
    for (int i = 1; i <= count; ++i)
    {
        players.push_back(std::make_unique<Player>(i, server));
        if (CommandLineParser::HasArgument("-hostile"))
            forgers.push_back(std::make_unique<Forger>(port));
    }

    const auto start = Clock::now();
    const auto isComplete = [](const auto& player) { return player->IsComplete(); };
    const auto hasFailed = [](const auto& player) { return player->HasFailed(); };
    for (; !isInterrupted && std::ranges::none_of(players, hasFailed); std::this_thread::sleep_for(33ms))
    {
        const auto time = Clock::now() - start;
        // With --seconds 60 the run goes on to 60 s even if all is complete, and players who lack
        // events then have until 80 s. Completeness is asked anew in each pass, since a new
        // connection empties a player's set.
        if (time >= least && (std::ranges::all_of(players, isComplete) || time >= least + 20s))
            break;
        network.Process();
        for (const auto& player : players)
            player->Update();
        for (const auto& forger : forgers)
            forger->Update();
    }

    const auto complete = std::ranges::count_if(players, isComplete);
    // Judged again after the loop, which may also have ended by a signal, by time or by a failed
    // player. An interrupted run succeeds only if all players were complete at that moment.
    const bool isRight = complete == count && std::ranges::none_of(players, hasFailed);
    std::printf("%td of %d players got all %zu events%s\n", complete, count, EVENTS.Members().size(),
                isRight ? "" : ": that is wrong");
    return isRight ? 0 : 1;
}

int Run(const std::string& mode)
{
    // The simulation is set before Serve or Play creates its network.
    SimulateNetwork(CommandLineParser::HasArgument("-badNetwork"));
    LoadAssets();
    const std::uint32_t port = CommandLineParser::GetUIntArgumentValue("--port").value_or(5555);
    // main lets only the two modes through, so whatever isn't "serve" is "play".
    return mode == "serve" ? Serve(port) : Play(port);
}

}

int main(int count, char** arguments)
{
    std::setvbuf(stdout, nullptr, _IOLBF, 0);
    // A signal handler may do very little, so it just raises the flag. The loops see it in their
    // next pass and leave by the normal way, with their clean-up.
    std::signal(SIGINT, [](int) { isInterrupted = 1; });
    std::signal(SIGTERM, [](int) { isInterrupted = 1; });
    StartProgram(count, arguments);

    const std::string mode = count > 1 ? arguments[1] : "";
    if (mode != "serve" && mode != "play")
    {
        std::puts("wire_demo serve | play [--players N] [--seconds N] [--port N] [-badNetwork] [-hostile]");
        // A wrong mode gives 2, which keeps it apart from the 1 of a failed run.
        return 2;
    }
    try
    {
        return Run(mode);
    }
    catch (const std::exception& error)
    {
        std::fprintf(stderr, "wire_demo: %s\n", error.what());
        return 1;
    }
}
