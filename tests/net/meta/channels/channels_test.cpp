#include "engine/base/process.h"
#include "net/meta/channels/abstract_event_piped_channel_service.h"
#include "net/meta/channels/channel_client.h"
#include "net/meta/channels/channel_client_provider.h"
#include "net/meta/protocol/account_api.h"
#include "net/meta/protocol/chat_events.h"
#include "net/meta/protocol/presence_events.h"
#include "net/meta/protocol/record_json.h"
#include "net/meta/protocol/squad_events.h"
#include "net/meta/protocol/squad_replies.h"
#include "tests/net/meta/meta_client_test.h"

#include <random>

namespace Lib::Net::Channel
{
namespace
{

using namespace Engine;
using namespace Api::Protocol::Message::WebSocket;
using App::AppClosedStatusMessage;
using Http::Texts;

class ChatService final : public AbstractEventPipedChannelService<ChatMessageEvent>
{
public:
    using AbstractEventPipedChannelService::AbstractEventPipedChannelService;

    std::string RoomName() const override { return Room; }

    std::string Room = "chat";

private:
    Stream<ChatMessageEvent> ObserveEvents(const std::shared_ptr<Engine::Channel>& channel) override
    {
        return ChannelExt::Observe<ChatMessageEvent>(channel, "new_message");
    }
};

struct ChatErrorMessage : ChannelErrorMessage
{};

// A logged-in player with a provider and one service; the test plays the server.
class Channels : public Http::MetaClientTest
{
protected:
    Channels()
    {
        UseOptions({"--metaIp", "127.0.0.1", "--metaPort", std::to_string(_peer.Port())});
        LogIn("a&b");
        _provider->WarmUpChannelClient();
        _server = _peer.NextSocket();
        _service = std::make_unique<ChatService>(_provider->Client(), _messages);
        _provider->AddChannelClientRecreationListeners({_service.get()});
        _messages.Subscribe([heard = _heard](const ChatMessageEvent& message) { heard->push_back(message.Text); });
    }

    ~Channels() override { UseOptions({}); }

    static void UseOptions(Texts options)
    {
        options.insert(options.begin(), "test");
        std::vector<char*> arguments;
        for (auto& option : options)
            arguments.push_back(option.data());
        SetArguments(static_cast<int>(arguments.size()), arguments.data());
    }

    void StartWithResponse()
    {
        _service->StartWithResponse<ChatJoinResponse>([heard = _heard](const ChatJoinResponse& response) {
            heard->push_back(Format("joined with {0}", response.LastMessages.size()));
        });
    }

    // the next frame that the server gets
    ChannelMessage Expect(const std::string& event, const std::source_location& where = std::source_location::current())
    {
        auto message = ChannelMessage::Parse(_server->Next(where));
        EXPECT_EQ(message.Event, event);
        return message;
    }

    void Reply(const ChannelMessage& message, const std::string& response = "{}", ReplyStatus status = ReplyStatus::Ok)
    {
        _server->Socket->Send(message.MakeReply({status, ParseJson(response)}).ToText());
    }

    ChannelMessage AcceptJoin()
    {
        auto join = Expect("phx_join");
        Reply(join);
        return join;
    }

    void Tell(const ChannelMessage& join, const std::string& event, const std::string& payload = "{}")
    {
        _server->Socket->Send(ChannelMessage{join.JoinReference, {}, "chat", event, ParseJson(payload)}.ToText());
    }

    // What was heard of all that the server has sent so far: a message for everybody follows and is waited for.
    Texts Heard()
    {
        Tell({}, "new_message", R"({"text":"end"})");
        RunUntil([&] { return !_heard->empty() && _heard->back() == "end"; });
        _heard->pop_back();
        return std::exchange(*_heard, {});
    }

    // The same wait for a service that is not joined: a binary frame follows, which is logged.
    void AwaitDelivery()
    {
        RecordedLog log;
        _server->Socket->SendBinary("end");
        RunUntil([&] { return !log.Lines().empty(); });
    }

    // A frame that leaves now is the next to arrive.
    bool NothingWasSent()
    {
        _provider->Client()->AcquireChannelExclusively("probe")->Join();
        const bool isNext = Expect("phx_join").Topic == "probe";
        Expect("phx_leave");
        return isNext;
    }

    // Lets time pass after the server has answered the heartbeat that falls into it.
    void PassHeartbeat()
    {
        RunFor(3.04);
        Reply(Expect("heartbeat"));
    }

    // No client of the test connects before one that is made now.
    bool NobodyConnects()
    {
        auto probe = Engine::WebSocket::Connect(_peer.Url("/probe", "ws"));
        return _peer.Next().Request.Target == "/probe";
    }

    std::unique_ptr<ChannelClientProvider> _provider = std::make_unique<ChannelClientProvider>(_tokens);
    std::unique_ptr<PeerSocket> _server;
    Subject<ChatMessageEvent> _messages;
    std::shared_ptr<Texts> _heard = std::make_shared<Texts>();
    std::unique_ptr<ChatService> _service;
};

TEST_F(Channels, FramesAreThoseOfTheProtocol)
{
    EXPECT_EQ(_peer.Requests[0].Target, "/socket/websocket?token=socket%20a%26b&vsn=2.0.0");
    _service->Send("send_message", {{"text", "early"}});
    StartWithResponse();
    _service->Send("ping");
    EXPECT_EQ(_server->Next(), R"(["1","1","chat","phx_join",{}])");

    _server->Socket->Send(R"(["1","1","chat","phx_reply",{"status":"ok","response":{"last_messages":[{},{}]}}])");
    _server->Socket->Send(R"([null,null,"chat","new_message",{"text":"hello"}])");
    _server->Socket->Send(R"([null,null,"other","new_message",{"text":"not for us"}])");
    EXPECT_EQ(Heard(), (Texts{"joined with 2", "hello"}));
    EXPECT_EQ(_server->Next(), R"(["1","2","chat","send_message",{"text":"early"}])");
    EXPECT_EQ(_server->Next(), R"(["1","3","chat","ping",{}])");

    RunFor(3.04);
    EXPECT_EQ(_server->Next(), R"([null,"4","phoenix","heartbeat",{}])");
    _service->ShutDown();
    EXPECT_EQ(_server->Next(), R"(["1","5","chat","phx_leave",{}])");
    EXPECT_EQ(_log.Lines(), Texts());
}

TEST_F(Channels, RepliesFindTheirPushesByReference)
{
    auto& bus = Basis::MessagePubSub::Instance();
    bus.Subscribe<SquadCreationResponse>(
        [heard = _heard](auto& reply) { heard->push_back(Format("squad of {0}", reply.Result->Capacity)); });
    bus.Subscribe<ChatErrorMessage>([heard = _heard](auto& error) {
        heard->push_back(Format("{0} {1} {2}", error.EventName, error.StatusCode, error.ErrorPayloadJson));
    });
    _service->Start();
    AcceptJoin();

    std::map<std::string, ChannelMessage> pushes;
    for (std::string event : {"ok", "coded", "plain", "unreadable", "late"})
    {
        _service->SendWithResponseEvent<SquadCreationResponse, ChatErrorMessage>(event);
        pushes[event] = Expect(event);
    }
    _service->Send("logged");
    Reply(Expect("logged"), R"({"error":3})", ReplyStatus::Error);
    Reply(pushes["unreadable"], R"({"result":5})");
    Reply(pushes["plain"], R"({"reason": "no"})", ReplyStatus::Error);
    Reply(pushes["coded"], R"({"error":1003})", ReplyStatus::Error);
    Reply(pushes["ok"], R"({"result":{"capacity":3}})");
    Reply(pushes["ok"], R"({"result":{"capacity":2}})");
    EXPECT_EQ(Heard(), (Texts{R"(plain 0 {"reason":"no"})", R"(coded 1003 {"error":1003})", "squad of 3"}));
    ASSERT_EQ(_log.Lines().size(), 3u);
    EXPECT_EQ(_log.Lines()[0], "Error: [[PhoenixChannel]::push]: logged");
    EXPECT_EQ(_log.Lines()[1], R"(Error: [[PhoenixChannel]::push]: {"error":3})");

    for (int i = 0; i < 4; ++i)
        PassHeartbeat(), Heard();
    Reply(pushes["late"], R"({"result":{"capacity":2}})");
    EXPECT_EQ(Heard(), Texts{"squad of 2"});
}

TEST_F(Channels, AFailedChannelJoinsAgainAndForgetsItsOlderJoin)
{
    StartWithResponse();
    Reply(Expect("phx_join"), "{}", ReplyStatus::Error);
    AwaitDelivery();
    RunFor(0.22);
    auto older = AcceptJoin();
    EXPECT_EQ(Heard(), Texts{"joined with 0"});

    Tell(older, "phx_error");
    AwaitDelivery();
    _service->Send("meanwhile");
    RunFor(0.16);
    EXPECT_TRUE(NothingWasSent());
    RunFor(0.06);
    auto newer = AcceptJoin();
    EXPECT_EQ(Expect("meanwhile").JoinReference, newer.JoinReference);

    Tell(older, "new_message", R"({"text":"stale"})");
    Tell(older, "phx_close");
    Tell(newer, "new_message", R"({"text":"fresh"})");
    EXPECT_EQ(Heard(), (Texts{"joined with 0", "fresh"}));
}

TEST_F(Channels, AnUnansweredJoinIsLeftAndTriedAgain)
{
    _service->Start();
    Expect("phx_join");
    for (int i = 0; i < 3; ++i)
        PassHeartbeat(), Heard();
    RunFor(1.2);
    Expect("phx_leave");
    Expect("phx_join");
}

TEST_F(Channels, TheLateAnswerToAnAbandonedJoinIsIgnored)
{
    StartWithResponse();
    auto abandoned = Expect("phx_join");
    _service->ShutDown();
    _service->Send("waits");
    StartWithResponse();
    Expect("phx_leave");
    auto join = Expect("phx_join");

    Reply(abandoned);
    EXPECT_EQ(Heard(), Texts());
    EXPECT_TRUE(NothingWasSent());
    Reply(join);
    Expect("waits");
}

TEST_F(Channels, EventsArriveAgainAfterTheServerHasClosedAChannel)
{
    _service->Start();
    Tell(AcceptJoin(), "phx_close");
    AwaitDelivery();
    RunFor(1);
    EXPECT_TRUE(NothingWasSent());

    _service->Start();
    Tell(AcceptJoin(), "new_message", R"({"text":"again"})");
    EXPECT_EQ(Heard(), Texts{"again"});
}

TEST_F(Channels, EveryLossOfTheConnectionIsMendedAtOnce)
{
    struct
    {
        std::function<void()> Happens;
        std::string Logged;
    } cases[] = {
        {[&] { _server->Socket->Cut(); }, ""},
        {[&] { _server->Socket->Close(1000); }, "Closed by the server with code 1000"},
        {[&] { _server->Socket->Send("\xff"); }, ""},
        {[&] { RunFor(6.1); }, "The heartbeat was not answered"},
    };
    StartWithResponse();
    AcceptJoin();
    Heard();
    for (auto& c : cases)
    {
        RecordedLog log;
        c.Happens();
        RunUntil([&] { return !log.Lines().empty(); });
        _service->Send("meanwhile");

        _server = _peer.NextSocket();
        AcceptJoin();
        Reply(Expect("meanwhile"));
        EXPECT_EQ(Heard(), Texts{"joined with 0"});
        ASSERT_EQ(log.Lines().size(), 1u);
        EXPECT_TRUE(log.Lines()[0].contains("Socket error: " + c.Logged)) << log.Lines()[0];
    }
}

TEST_F(Channels, FurtherAttemptsWaitThreeSecondsOfGameTimeAndEndWithTheClient)
{
    _server->Socket->Cut();
    for (std::size_t errors : {2, 3})
    {
        _peer.Next().Answer({.Status = 403});
        RunUntil([&] { return _log.Lines().size() == errors; });
        RunFor(2.9);
        Clock::SetTimeScale(0);
        RunFor(5);
        Clock::SetTimeScale(1);
        EXPECT_TRUE(NobodyConnects());
        if (errors == 3)
            _provider->Dispose();
        RunFor(0.2);
    }
    _tokens->RaiseAuthorized();
    _provider->WarmUpChannelClient();
    EXPECT_TRUE(NobodyConnects());
    EXPECT_FALSE(LogHolds("token"));
}

TEST_F(Channels, ANewTokenReplacesTheConnectionAndNoneIsMadeBeforeTheFirst)
{
    _service->Start();
    AcceptJoin();
    LogIn("renewed");
    _tokens->RaiseAuthorized();
    RunUntil([&] { return _server->End.has_value(); });
    _server = _peer.NextSocket();
    EXPECT_TRUE(_peer.Requests.back().Target.contains("renewed"));
    AcceptJoin();

    auto stranger = std::make_shared<Http::AuthorizationTokenHolder>();
    ChannelClient client("127.0.0.1", _peer.Port(), stranger);
    EXPECT_TRUE(NobodyConnects());
    stranger->RaiseAuthorized();
    EXPECT_TRUE(_peer.Next().Request.Target.starts_with("/socket/"));
}

TEST_F(Channels, ARecreationMovesServicesAndAllThatIsUnanswered)
{
    auto& bus = Basis::MessagePubSub::Instance();
    ChannelClientProvider neverWarmedUp(_tokens);
    StartWithResponse();
    Expect("phx_join");
    _service->Send("waits");

    bus.Publish<AppClosedStatusMessage>(AppClosedStatusMessage(true));
    bus.Publish<AppClosedStatusMessage>(AppClosedStatusMessage(AppClosedStatusMessage::State::Closed));
    EXPECT_TRUE(NothingWasSent());

    std::function<void()> causes[] = {
        [&] { bus.Publish<AppClosedStatusMessage>(AppClosedStatusMessage(false)); },
        [&] { bus.Publish<App::InternetBackFromUnreachableMessage>({}); },
        [&] { _provider->WarmUpChannelClient(); },
    };
    for (auto& recreate : causes)
    {
        recreate();
        Expect("phx_leave");
        RunUntil([&] { return _server->End.has_value(); });
        _server = _peer.NextSocket();
        AcceptJoin();
        // what had left may have got lost
        auto push = Expect("waits");
        if (&recreate == std::end(causes) - 1)
            Reply(push);
        EXPECT_EQ(Heard(), Texts{"joined with 0"});
    }
    _service->Start();
    Expect("phx_leave");
    AcceptJoin();
    Heard();
    EXPECT_TRUE(NothingWasSent());
    EXPECT_FALSE(neverWarmedUp.Client());
    EXPECT_EQ(_log.Lines(), Texts());
}

TEST_F(Channels, ASlowLineIsNoLostOne)
{
    Basis::MessagePubSub::Instance().Subscribe<OutboxWaitsMessage>(
        [heard = _heard](auto&) { heard->push_back("waits"); });
    _service->Start();
    AcceptJoin();
    _service->Send("first");
    const auto first = Expect("first");
    PassHeartbeat();
    _service->Send("second");
    Expect("second");
    Reply(first);
    Heard();
    PassHeartbeat();
    EXPECT_EQ(Heard(), Texts());
}

TEST_F(Channels, WhatComesTooFastLeavesAgainInItsOrder)
{
    _service->Start();
    AcceptJoin();
    for (auto* line : {"first", "second"})
        _service->Send(line);
    const auto first = Expect("first"), second = Expect("second");
    for (auto& refused : {first, second})
        Reply(refused, R"({"error":429})", ReplyStatus::Error);
    Heard();
    _service->Send("third");
    EXPECT_TRUE(NothingWasSent());
    RunFor(2.1);
    for (auto* line : {"first", "second", "third"})
        Reply(Expect(line));
    Heard();
    RunFor(0.5);
    EXPECT_TRUE(NothingWasSent());
    EXPECT_EQ(_log.Lines(), Texts());
}

TEST_F(Channels, EveryTopicThatWasTooFastGoesOn)
{
    ChatService other(_provider->Client(), _messages);
    other.Room = "other";
    for (auto* service : {_service.get(), &other})
    {
        service->Start();
        AcceptJoin();
        service->Send("line");
        Reply(Expect("line"), R"({"error":429})", ReplyStatus::Error);
    }
    Heard();
    RunFor(2.1);
    for (auto* topic : {"chat", "other"})
        EXPECT_EQ(Expect("line").Topic, topic);
}

TEST_F(Channels, ARepetitionOfWhatIsDoneIsNoMistake)
{
    Basis::MessagePubSub::Instance().Subscribe<ChatErrorMessage>(
        [heard = _heard](auto& error) { heard->push_back(Format("error {0}", error.StatusCode)); });
    _service->Start();
    AcceptJoin();
    for (int code : {5, 6})
        for (bool isRepeated : {false, true})
        {
            _service->SendWithResponseEvent<ChatJoinResponse, ChatErrorMessage>("invite", {}, 5);
            auto push = Expect("invite");
            if (isRepeated)
            {
                _server->Socket->Cut();
                _server = _peer.NextSocket();
                AcceptJoin();
                push = Expect("invite");
            }
            Reply(push, Format(R"({{"error":{0}}})", code), ReplyStatus::Error);
            EXPECT_EQ(Heard(), isRepeated && code == 5 ? Texts() : Texts{Format("error {0}", code)});
        }
}

TEST_F(Channels, WhoWaitsForAnAnswerIsToldOnce)
{
    Basis::MessagePubSub::Instance().Subscribe<OutboxWaitsMessage>(
        [heard = _heard](auto&) { heard->push_back("waits"); });
    for (bool isAnswered : {true, false})
    {
        _service->Send("first");
        RunFor(4.9);
        EXPECT_EQ(*_heard, Texts());
        _service->Send("second");
        if (isAnswered)
            _provider->Client()->Pushes->Withdraw("chat", [](auto&) { return true; });
        RunFor(6);
        EXPECT_EQ(*_heard, isAnswered ? Texts() : Texts{"waits"});
    }
}

TEST_F(Channels, AListenerMayDestroyEverything)
{
    _messages.Subscribe([&] {
        _service = nullptr;
        _provider = nullptr;
    });
    _service->Start();
    auto join = AcceptJoin();
    Tell(join, "new_message", R"({"text":"first"})");
    Tell(join, "new_message", R"({"text":"second"})");
    RunUntil([&] { return _server->End.has_value(); });
    RunFor(20);
    EXPECT_EQ(*_heard, Texts{"first"});
    EXPECT_TRUE(NobodyConnects());
}

TEST_F(Channels, OfflineServicesStartButNeverJoin)
{
    UseOptions({"-disableMeta"});
    ChannelClientProvider offline(_tokens);
    offline.WarmUpChannelClient();
    ChatService service(offline.Client(), _messages);
    service.Start();
    service.Send("for ever");
    RunFor(0.18);
    EXPECT_FALSE(offline.Client()->IsConnected());
    RunFor(0.04);
    EXPECT_TRUE(offline.Client()->IsConnected());
    EXPECT_TRUE(NobodyConnects());
}

TEST_F(Channels, ABadFrameCostsOneLineAndNothingElse)
{
    _service->Start();
    AcceptJoin();
    const std::string frames[] = {
        R"([null,null,"chat","new_message",{"text":"cu)",
        std::string(10000, '['),
        R"([null,null,"chat"])",
        R"({"topic":"chat"})",
        R"([null,null,5,"new_message",{}])",
        R"([null,null,"chat","new_message",{"text":[]}])",
        "binary",
    };
    for (auto& frame : frames)
    {
        RecordedLog log;
        frame == "binary" ? _server->Socket->SendBinary(frame) : _server->Socket->Send(frame);
        EXPECT_EQ(Heard(), Texts());
        EXPECT_EQ(log.Lines().size(), 1u) << frame.substr(0, 50);
    }
}

// Replaces, drops or repeats pieces of a text.
std::string Damaged(std::string text, std::mt19937& random)
{
    const std::string pieces[] = {"",  "[",    "]",  "{",     "}",           "\"",   ",",
                                  ":", "null", "-1", "1e999", "99999999999", "true", "\\ud800"};
    for (auto faults = 1 + random() % 3; faults > 0 && !text.empty(); --faults)
    {
        auto place = random() % text.size();
        auto length = random() % 6;
        text.replace(place, length, random() % 5 ? pieces[random() % std::size(pieces)] : text.substr(0, place));
    }
    return text;
}

TEST_F(Channels, DamagedFramesAndBodiesHarmNothing)
{
    const std::string account =
        R"({"uuid":"00000000-0000-4000-8000-000000000001","metadata":{"Name":"A","PlayerType":1})";
    const std::string frames[] = {
        R"([null,null,"chat","new_message",{"text":"hi","account":)" + account + "}}]",
        R"(["1","1","chat","phx_reply",{"status":"ok","response":{"last_messages":[{"text":"a"}]}}])",
    };
    const auto body = R"({"error":0,"result":)" + account + R"(,"flags":["a"],"status":"ready","is_dev":true}})";

    StartWithResponse();
    AcceptJoin();
    std::mt19937 random(20);
    for (int i = 0; i < 3000; ++i)
        _server->Socket->Send(Damaged(frames[i % 2], random));
    Heard();

    for (int i = 0; i < 300; ++i)
    {
        Call<Http::AccountInfoRequest>();
        Answer(JsonAnswer(Damaged(body, random)));
    }
    EXPECT_EQ(_listener.Heard.size(), 300u);
    EXPECT_FALSE(LogHolds("Socket error"));
}

// What a record that was read from this text writes: a member that it has missed shows as its default.
template <class T>
void ExpectAllMembersRead(std::string text)
{
    using namespace Api::Protocol::Message::JsonSerializers;
    for (auto place = text.find("ID"); place != text.npos; place = text.find("ID"))
        text.replace(place, 2, "\"00000000-0000-4000-8000-000000000001\"");

    std::function<bool(const JsonValue&, const JsonValue&)> holds = [&](auto& whole, auto& part) {
        if (auto* members = part.AsObject())
            return std::ranges::all_of(*members, [&](auto& member) {
                return whole.Find(member.Name) && holds(*whole.Find(member.Name), member.Value);
            });
        return part.AsArray() && whole.AsArray() ? std::ranges::equal(*whole.AsArray(), *part.AsArray(), holds)
                                                 : whole == part;
    };
    const auto json = ParseJson(text);
    EXPECT_TRUE(holds(WriteRecord(ReadRecord<T>(json)), json)) << text;
}

TEST(ChannelRecords, MembersHaveTheNamesThatTheServerUses)
{
    MetaSetting setting;
    ExpectAllMembersRead<PresenceDiffEvent>(R"({"joins":{"uuids":[ID]},"leaves":{"uuids":[ID,ID]}})");
    ExpectAllMembersRead<MatchmakingStatusUpdateEvent>(R"({"account":ID,"matchmaking_status":"in_queue"})");
    ExpectAllMembersRead<ParticipationStatusUpdateEvent>(R"({"account":ID,"is_in_squad":true})");
    ExpectAllMembersRead<FriendRequestEvent>(R"({"uuid":"r","friend":{"uuid":ID}})");
    ExpectAllMembersRead<FriendRequestAcceptedEvent>(R"({"uuid":"r","friend":{"uuid":ID}})");
    ExpectAllMembersRead<FriendDeletedEvent>(R"({"friend_link_uuid":"r"})");
    ExpectAllMembersRead<SquadInviteExpirationEvent>(R"({"invite_uuid":ID})");
    ExpectAllMembersRead<AdsMegaCrateStateUpdatedEvent>(
        R"({"impressions_current":1,"impressions_required":5,"reward":"c"})");
    ExpectAllMembersRead<AdsImpressionRewardEvent>(R"({"placement":"p","reward":[{"id":"soft"}]})");
    ExpectAllMembersRead<PrivateSquadNewEvent>(
        R"({"squad_uuid":ID,"squad_status":"not_ready","capacity":2,"members":[{"uuid":ID}]})");
    ExpectAllMembersRead<SquadUpdateEvent>(R"({"squad":{"capacity":3}})");
    ExpectAllMembersRead<SquadPlayerUpdateEvent>(
        R"({"uuid":ID,"equipment":{},"metadata":{"Name":"A"},"league_points":1,"league_max_points":2})");
    ExpectAllMembersRead<BattleStartEvent>(
        R"({"addr":"1.2.3.4:5","battle_uuid":ID,"squad_uuid":ID,"squad_capacity":2})");
    ExpectAllMembersRead<SquadUuidResponse>(R"({"error":1,"error_message":"m","result":{"squad_uuid":ID}})");
    ExpectAllMembersRead<DelayedSquadInviteList>(R"({"result":[{"invite_uuid":ID,"friend":{"uuid":ID}}]})");
    ExpectAllMembersRead<ChatJoinResponse>(
        R"({"last_messages":[{"text":"t","account":{"uuid":ID,"public_code":"C","metadata":{"Name":"A"}}}]})");
}

}
}
