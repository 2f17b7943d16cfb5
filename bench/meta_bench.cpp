// The bars of the meta client, its channels and telemetry, against a server in this process.

#include "bench/allocations.h"
#include "bench/bar.h"
#include "engine/base/process.h"
#include "net/meta/channels/abstract_channel_service.h"
#include "net/meta/channels/channel_client_provider.h"
#include "net/meta/offline/meta_client_factory.h"
#include "net/meta/protocol/inventory_api.h"
#include "net/meta/protocol/json_body_serializer.h"
#include "telemetry/client/frame_statistics.h"
#include "telemetry/register_types.h"
#include "telemetry/server/battle_events.h"
#include "telemetry/upload/statistics_dispatcher.h"
#include "tests/support/meta_setting.h"
#include "tests/support/scripted_peer.h"

#include <list>
#include <malloc.h>

namespace
{

using namespace Lib::Engine;
using namespace Lib::Net::Channel;
using namespace Lib::Net::Http;
using namespace Lib::Net::Statistics;
using Api::Protocol::Message::HttpCalls::InventoryRequest;

// Agrees to every request, join and heartbeat, and keeps nothing.
class AgreeableServer : public Receiver
{
public:
    WebServer Server{{}, {this, &AgreeableServer::Serve}};
    // Counts plain HTTP requests, not sockets. ConnectionsOf100Requests waits for exactly 100, so
    // nothing may be answered here before it runs.
    int Answered = 0;

    // A recreation opens a new socket while the old one may still be closing, so a size of one
    // means that the old one has left the list.
    bool HasOneSocket() const { return _sockets.size() == 1; }

private:
    void Serve(WebExchange exchange)
    {
        if (!exchange.Request.WantsSocket)
        {
            ++Answered;
            return exchange.Answer(JsonAnswer("{}"));
        }
        // The list owns the socket. The plain pointer in the next handler stays valid until the
        // element is erased, however many others come and go.
        auto* socket = _sockets.emplace_back(exchange.Upgrade()).get();
        socket->Received.Add([socket](const std::string& text) {
            socket->Send(ChannelMessage::Parse(text).MakeReply({ReplyStatus::Ok}).ToText());
        });
        // The iterator names the element that was just added. Iterators of a list survive the
        // insertion and removal of others, so sockets may end in any order; in a vector this would
        // break.
        socket->Ended.Add([&sockets = _sockets, place = std::prev(_sockets.end())](auto&) { sockets.erase(place); });
    }

    std::list<std::unique_ptr<WebSocket>> _sockets;
};

class Topic final : public AbstractChannelService
{
public:
    using AbstractChannelService::AbstractChannelService;

    // The address makes the name differ for each of the five topics, and it stays the same because
    // the list never moves them.
    std::string RoomName() const override { return Format("topic:{0}", reinterpret_cast<std::uintptr_t>(this)); }
    // An expired channel counts as not joined, and the check comes first so that lock() isn't
    // dereferenced when it is null.
    bool IsJoined() const { return !_channel.expired() && _channel.lock()->State() == ChannelState::Joined; }

private:
    void Init(const std::shared_ptr<Lib::Engine::Channel>& channel) override { _channel = channel; }

    std::weak_ptr<Lib::Engine::Channel> _channel;
};

// A player who is logged in, with five channels and an uploader.
class Session
{
public:
    Session()
    {
        // The channel provider is handed nothing but tokens, so the address of the server goes in
        // as command-line arguments, with the port that the server really got.
        std::string options[] = {"bench", "--metaIp", "127.0.0.1", "--metaPort", std::to_string(Peer.Server.Port())};
        char* arguments[std::size(options)];
        std::ranges::transform(options, arguments, [](auto& option) { return option.data(); });
        SetArguments(std::size(options), arguments);

        _tokens->SetToken("token", "token", {}, DateTimeOffset(DateTime::UtcNow() + TimeSpan::FromDays(1)));
        _tokens->UpdateAuthorizationState(AuthorizationState::RegistrationCompleted);
        Client = Api::Protocol::Http::MetaClientFactory().CreateMetaClient("127.0.0.1", Peer.Server.Port(), _tokens);

        // The topics take the current client in their constructor, so one has to exist before the
        // loop. The recreation afterwards is the first that finds them registered as listeners.
        _channels.WarmUpChannelClient();
        for (int i = 0; i < 5; ++i)
            _channels.AddChannelClientRecreationListeners({&_topics.emplace_back(_channels.Client())});
        RecreateChannels();
    }

    void RecreateChannels()
    {
        _channels.WarmUpChannelClient();
        // Waits for both sides: every topic has joined, and the server has dropped the former
        // socket. Otherwise remains of the old connection would fall into the next measurement.
        RunUntil([&] { return std::ranges::all_of(_topics, &Topic::IsJoined) && Peer.HasOneSocket(); });
    }

    // Declared before the uploader, whose initializer asks it for its port, and therefore also
    // destroyed after everything that connects to it.
    AgreeableServer Peer;
    std::shared_ptr<Api::IHttpClient> Client;
    StatisticsAutoDispatcher Uploader{Format("http://127.0.0.1:{0}/", Peer.Server.Port()), 1000, 0.5f};

private:
    const std::shared_ptr<AuthorizationTokenHolder> _tokens = std::make_shared<AuthorizationTokenHolder>();
    ChannelClientProvider _channels{_tokens};
    std::list<Topic> _topics;
};

double ConnectionsOf100Requests(Session& session)
{
    // The sockets of the channels have been accepted already, so only the difference belongs to
    // the requests.
    const int before = session.Peer.Server.AcceptedConnections();
    // No frame runs between the calls, so they pile up and have to share a connection rather than
    // follow one another.
    for (int i = 0; i < 100; ++i)
        session.Client->Call(std::make_shared<InventoryRequest>());
    RunUntil([&] { return session.Peer.Answered == 100; });
    return session.Peer.Server.AcceptedConnections() - before;
}

double KilobytesGrownByRecreations(Session& session)
{
    auto heapAfter = [&](int recreations) {
        for (int i = 0; i < recreations; ++i)
            session.RecreateChannels();
        RunFor(0.1);
        return static_cast<double>(mallinfo2().uordblks);
    };
    // The first ten recreations fill whatever is kept for reuse, and the next 990 make it 1,000.
    // The limit of 64 KB leaves about 66 bytes for each of those 990.
    const double early = heapAfter(10);
    return std::abs(heapAfter(990) - early) / 1024;
}

// in all threads, during two of the three seconds before a heartbeat
double AllocationsOfIdleFrames(Session& session)
{
    // New channels begin the wait for a heartbeat anew, so 120 frames of 1/60 s, two seconds in
    // all, fit in before it. The two waits let leftovers of joining finish before the count
    // starts.
    session.RecreateChannels();
    WaitForPostedWork(0.1);
    RunFor(0.1);

    const std::size_t before = AllocationCount;
    for (int frame = 0; frame < 120; ++frame)
    {
        session.Uploader.Update();
        RunFrame(1.0 / 60);
    }
    return static_cast<double>(AllocationCount - before);
}

double DecodingAgainstParsing()
{
    std::string text = R"({"result":{"inventory":{"items":[)";
    for (int i = 0; i < 1000; ++i)
        text += Format(
            R"({0}{{"id":{1},"item":"StuddedCap","level":3,"exp":120,"slot":"head","color":"Red","model":null}})",
            i ? "," : "", i);
    // Closes the array, then the three objects that the text opened; without it both sides would
    // be given broken JSON.
    text += "]}}}";

    const auto request = std::make_shared<InventoryRequest>();
    const auto [decoding, parsing] =
        FastestCalls(100, 1, [&] { JsonBodySerializer::DecodeResponse(request, 200, text); }, [&] { ParseJson(text); });
    // A ratio hardly depends on the speed of the machine: 2 means that decoding takes twice as
    // long as parsing the same text.
    return decoding / parsing;
}

double FramesToWrite1000Events()
{
    const auto payload = std::make_shared<App::Statistics::Server::Events::BattleStartEvent>();
    const std::vector<StatisticsEvent> events(1000, {payload->EventName(), 1, 1, payload});
    StatisticsEventSerializer serializer;

    // it begins in the frame that is running
    int frames = 1;
    StartFiber(ProcessHost(), serializer.SerializeEventBatch(events));
    // Each event ends in one newline, so 1,000 of them mean that all are written. If three more
    // frames are needed after the start, the result is 4.
    for (; std::ranges::count(serializer.EventStream(), '\n') < 1000; ++frames)
        RunFrame(0);
    // The fiber works on the local serializer and must not run on after this function has
    // returned.
    ProcessHost().StopFibers();
    return frames;
}

double AllocationsOfRecord()
{
    App::Statistics::Client::FrameStatistics statistics;
    // The count of this thread alone, taken after the statistics have been constructed, so their
    // own setup doesn't weigh on Record.
    const auto before = ThreadAllocationCount;
    for (int i = 0; i < 1000; ++i)
        statistics.Record(static_cast<float>(i) / 1000);
    return static_cast<double>(ThreadAllocationCount - before);
}

}

int main()
{
    MetaSetting setting;
    App::Statistics::RegisterTelemetryTypes(Types());
    Types().Seal();

    // The call stands to the right of &=, so later bars are measured and printed even when an
    // earlier one has failed.
    bool holds = PrintBar("decoding 1,000 items against parsing them", DecodingAgainstParsing(), 2, "times");
    holds &= PrintBar("frames to write 1,000 events", FramesToWrite1000Events(), 16);
    holds &= PrintBar("allocations of Record", AllocationsOfRecord(), 0);

    Session session;
    holds &= PrintBar("connections opened by 100 requests", ConnectionsOf100Requests(session), 1);
    holds &= PrintBar("heap after 1,000 recreations against 10", KilobytesGrownByRecreations(session), 64, "KB");
    holds &= PrintBar("allocations in 120 idle frames", AllocationsOfIdleFrames(session), 0);
    return holds ? 0 : 1;
}
