#include "engine/base/process.h"
#include "net/meta/http/http_client_ext.h"
#include "net/meta/http/http_client_reactive_bridge_extensions.h"
#include "net/meta/login/static_token_provider.h"
#include "net/meta/protocol/account_api.h"
#include "net/meta/protocol/battle_api.h"
#include "net/meta/protocol/fleet_api.h"
#include "net/meta/protocol/friends_api.h"
#include "net/meta/protocol/matchmaking_api.h"
#include "net/meta/protocol/store_api.h"
#include "tests/net/meta/meta_client_test.h"

namespace Lib::Net::Http
{
namespace
{

using Pipeline = MetaClientTest;

// the next cut would else count as that of an old connection
Engine::HttpResponse AnswerAndClose()
{
    auto answer = JsonAnswer("{}");
    answer.Headers.push_back({"Connection", "close"});
    return answer;
}

TEST_F(Pipeline, EveryAnswerIsDeliveredAsTheClassOfItsStatus)
{
    const std::string unparsed = "Exception: Error parsing response of type OfferFriendshipResponse: \"";
    const std::string notJson = "Invalid Content-Type received. Expected: application/json, Actual: ";
    struct
    {
        Engine::HttpResponse Answer;
        std::string Delivered, Logged;
    } cases[] = {
        {JsonAnswer("{}", 200), "OfferFriendshipResponse", ""},
        {JsonAnswer("{}", 202), "OfferFriendshipResponse", ""},
        {JsonAnswer("{}", 203), "OfferFriendshipErrorResponse", ""},
        {JsonAnswer("{}", 401), "UnauthorizedResponse", ""},
        {JsonAnswer(R"({"error":7})", 409), "OfferFriendshipErrorResponse", ""},
        {JsonAnswer("{}", 503), "OfferFriendshipErrorResponse", ""},
        {JsonAnswer(R"({"error":7,"error_message":"busy"})", 503), "OfferFriendshipErrorResponse", "busy (error 7)"},
        {{502, {{"Content-Type", "text/html"}}, "<html>"}, "UnreadableResponse", notJson + "text/html"},
        {{200, {}, "{}"}, "UnreadableResponse", notJson},
        {JsonAnswer(R"({"result":{"rec)"), "UnreadableResponse", unparsed},
        {JsonAnswer("null"), "UnreadableResponse", unparsed},
        {JsonAnswer(R"({"result":[]})"), "UnreadableResponse", unparsed},
        {JsonAnswer(std::string(10000, '[')), "UnreadableResponse", unparsed},
        {JsonAnswer("{\"error_message\":\"\xff\"}"), "UnreadableResponse", unparsed},
        {JsonAnswer("{}" + std::string(8 << 20, ' ')), "UnreadableResponse", "too large"},
        {JsonAnswer("{}", 201), "OfferFriendshipResponse", ""},
    };
    LogIn();
    for (auto& c : cases)
    {
        RecordedLog log;
        Call<OfferFriendshipRequest>("CODE");
        Answer(c.Answer);

        SCOPED_TRACE(c.Answer.Body.substr(0, 40));
        EXPECT_EQ(_listener.Heard.back(), Format("{0} {1} for OfferFriendshipRequest", c.Delivered, c.Answer.Status));
        ASSERT_EQ(log.Lines().size(), c.Logged.empty() ? 0u : 1u);
        EXPECT_TRUE(c.Logged.empty() || log.Lines()[0].contains(c.Logged)) << log.Lines()[0];
    }
    EXPECT_EQ(_peer.Requests.size(), std::size(cases));
}

struct RequestWithoutBody final : PostRequest<CurrencyResponse>
{
    std::string RequestPath() const override { return "empty"; }
    bool HasBody() const override { return false; }
};

TEST_F(Pipeline, HeadersFollowTheRequest)
{
    struct
    {
        std::shared_ptr<const HttpRequestBase> Request;
        std::string Target, Token, ContentType, Body;
        bool HasKey;
    } cases[] = {
        {std::make_shared<CheckVersionRequest>("1"), "/public/v1/version/", "none", "application/json",
         R"({"version":"1"})", true},
        {std::make_shared<ViewLootpointsRequest>(), "//private/v1/account/lootpoints/", "first-secret", "none", "",
         false},
        {std::make_shared<RequestWithoutBody>(), "/empty", "first-secret", "multipart/mixed", "", false},
    };
    LogIn();
    for (auto& c : cases)
    {
        _client->Call(c.Request);
        auto exchange = _peer.Next();
        auto& request = exchange.Request;
        EXPECT_EQ(request.Target, c.Target);
        EXPECT_EQ(FindHeader(request.Headers, "X-QUELM-TOKEN").value_or("none"), c.Token);
        EXPECT_EQ(FindHeader(request.Headers, "X-QUELM-VERSION"), "???");
        EXPECT_EQ(FindHeader(request.Headers, "Content-Type").value_or("none"), c.ContentType);
        EXPECT_EQ(request.Body, c.Body);
        EXPECT_EQ(FindHeader(request.Headers, "Idempotency-Key").has_value(), c.HasKey);
        exchange.Answer(JsonAnswer("{}"));
    }
}

TEST_F(Pipeline, AFailedRequestIsSentAgainUnchangedWhileTheOthersWait)
{
    LogIn();
    Call<OfferFriendshipRequest>("CODE");
    Call<CurrencyRequest>();
    Call<AccountInfoRequest>();
    LogIn("second-secret");
    Clock::SetTimeScale(0);

    _peer.Next().Cut();
    RunUntil(
        [&] { return LogHolds("Request [POST] " + _peer.Url("/private/v1/friends/") + " failed with state: Error"); });
    RunFor(1.1);

    EXPECT_EQ(Answer(JsonAnswer("{}")), "/private/v1/friends/");
    EXPECT_EQ(Answer(JsonAnswer("{}")), "/private/v1/bank/");
    EXPECT_EQ(Answer(JsonAnswer("{}")), "/private/v1/account/");
    EXPECT_EQ(_peer.Requests[1].Headers, _peer.Requests[0].Headers);
    EXPECT_EQ(_peer.Requests[1].Body, _peer.Requests[0].Body);
    EXPECT_EQ(FindHeader(_peer.Requests[1].Headers, "X-QUELM-TOKEN"), "first-secret");
    EXPECT_TRUE(Guid::TryParse(FindHeader(_peer.Requests[1].Headers, "Idempotency-Key").value_or("")));
    EXPECT_EQ(_listener.Heard.size(), 3u);
}

TEST_F(Pipeline, AnAnswerTellsWhetherItsRequestHasLeftTwice)
{
    const auto told = std::make_shared<std::vector<bool>>();
    _dispatcher->OnResponseReceived.Add([told](auto&, auto& answer) { told->push_back(answer->WasResent); });
    LogIn();
    // After a cut the dispatcher sends it again, or the HTTP library, when an earlier request has left the connection.
    for (bool isCut : {true, false, true})
    {
        Call<OfferFriendshipRequest>("CODE");
        if (isCut)
        {
            _peer.Next().Cut();
            AwaitRequest();
        }
        Answer(JsonAnswer("{}"));
    }
    EXPECT_EQ(*told, (std::vector{true, false, true}));
}

TEST_F(Pipeline, WhatIsSlowLetsTheOthersPassButAnOrderNoOrder)
{
    LogIn();
    Call<AccountInfoRequest>();
    Call<OfferFriendshipRequest>("CODE");
    Call<MatchmakingLeaveRequest>();
    Call<CurrencyRequest>();
    auto question = _peer.Next();
    RunFor(2.1);
    auto order = _peer.Next();
    EXPECT_EQ(order.Request.Target, "/private/v1/friends/");
    RunFor(2.1);
    EXPECT_EQ(Answer(JsonAnswer("{}")), "/private/v1/bank/");
    order.Answer(JsonAnswer("{}"));
    EXPECT_EQ(Answer(JsonAnswer("{}")), "/private/v1/matchmaking/leave");

    // what it brings may be older than the new friend
    question.Answer(JsonAnswer("{}"));
    EXPECT_EQ(Answer(JsonAnswer("{}")), "/private/v1/account/");
    EXPECT_EQ(_listener.Heard.size(), 4u);
}

TEST_F(Pipeline, AnAnswerIsOlderOnlyThanThatToALaterQuestion)
{
    LogIn();
    for (bool isLaterFirst : {false, true})
    {
        Call<CurrencyRequest>();
        auto first = _peer.Next();
        RunFor(2.1);
        Call<CurrencyRequest>();
        auto second = _peer.Next();
        (isLaterFirst ? second : first).Answer(JsonAnswer("{}"));
        RunUntil([&] { return _listener.Heard.size() % 2 == 1; });
        (isLaterFirst ? first : second).Answer(JsonAnswer("{}"));
        if (isLaterFirst)
            _peer.Next().Answer(JsonAnswer("{}"));
        RunUntil([&] { return _listener.Heard.size() % 2 == 0; });
    }
    EXPECT_EQ(_peer.Requests.size(), 5u);
}

TEST_F(Pipeline, WhatStandsAloneHoldsUpOnlyItsOwnKind)
{
    LogIn();
    Call<PrivateMetaDataUpdateRequest>();
    Call<PrivateMetaDataUpdateRequest>();
    Call<OfferFriendshipRequest>("CODE");
    auto hanging = _peer.Next();
    EXPECT_EQ(Answer(JsonAnswer("{}")), "/private/v1/friends/");
    hanging.Answer(JsonAnswer("{}"));
    EXPECT_EQ(Answer(JsonAnswer("{}")), "/private/v1/account/private_metadata/");

    // nor does a battle server's ping
    Call<ServerPingRequest>();
    Call<BattleFinishRequest>("battle", RequestBody::BattleFinishReason::Normal);
    auto ping = _peer.Next();
    EXPECT_EQ(Answer(JsonAnswer("{}")), "/internal/v1/battle/battle/finish/");
}

TEST_F(Pipeline, AnOutageIsToldOnceAndNeverWithAnId)
{
    const auto battle = Guid::New().ToString();
    LogIn();
    Call<BattleFinishRequest>(battle, RequestBody::BattleFinishReason::Normal);
    for (int attempts = 3; attempts > 0; --attempts)
    {
        auto hanging = _peer.Next();
        EXPECT_TRUE(hanging.Request.Target.contains(battle));
        RunFor(2.1);
        Call<AccountInfoRequest>();
        Answer(AnswerAndClose());
        hanging.Cut();
        AwaitRequest();
    }
    Answer(JsonAnswer("{}"));

    const auto route = _peer.Url("/internal/v1/battle/***/finish/");
    ASSERT_EQ(_log.Lines().size(), 2u);
    EXPECT_TRUE(_log.Lines()[0].contains(route + " failed with state: Error, "));
    EXPECT_TRUE(_log.Lines()[1].ends_with(route + " answers again"));
}

TEST_F(Pipeline, WhatTheServerNeverAnswersIsGivenUp)
{
    struct Report final : PostRequest<CurrencyResponse>
    {
        std::string RequestPath() const override { return "internal/report"; }
        bool HasBody() const override { return false; } // or its bytes would count as no silence
    };
    const struct
    {
        std::shared_ptr<const HttpRequestBase> Request;
        int Attempts;
        bool IsGivenUp;
    } cases[] = {
        {std::make_shared<CurrencyRequest>(), 1, true},
        {std::make_shared<MatchmakingLeaveRequest>(), 2, true},
        {std::make_shared<Report>(), 3, false},
    };
    for (auto& c : cases)
    {
        MakeClient();
        LogIn();
        _dispatcher->SilentSeconds = 1;
        _listener.Heard.clear();
        _client->Call(c.Request);
        for (int attempts = c.Attempts; attempts > 0; --attempts)
        {
            EXPECT_TRUE(_listener.Heard.empty());
            EXPECT_EQ(AwaitRequest(), "/" + c.Request->RequestPath());
        }
        RunUntil([&] { return !c.IsGivenUp || !_listener.Heard.empty(); });
        EXPECT_TRUE(!c.IsGivenUp || _listener.Heard[0].starts_with("UnreadableResponse 0 for "));
    }
}

TEST_F(Pipeline, WhatTheServerClosesAgainAndAgainTakesTurnsWithTheOthersAndIsGivenUp)
{
    const std::string broken = "/private/v1/friends/";
    Texts arrived;
    _peer.Rule = [&](Engine::WebExchange exchange) {
        arrived.push_back(exchange.Request.Target);
        arrived.back() == broken ? exchange.Cut() : exchange.Answer(AnswerAndClose());
    };
    LogIn();
    _dispatcher->SilentSeconds = 2;
    Call<OfferFriendshipRequest>("CODE");
    Call<MatchmakingLeaveRequest>();
    Call<CurrencyRequest>();
    RunUntil([&] {
        RunFor(0.02);
        return _listener.Heard.size() == 3;
    });
    EXPECT_EQ(arrived, (Texts{broken, broken, "/private/v1/bank/", broken, broken, "/private/v1/matchmaking/leave"}));
    EXPECT_EQ(_listener.Heard[1], "UnreadableResponse 0 for OfferFriendshipRequest");
}

TEST_F(Pipeline, ADisposedClientSendsNothingAgain)
{
    Call<ServersRequest>();
    _peer.Next().Cut();
    RunUntil([&] { return LogHolds("failed with state: Error"); });
    _client->Dispose();
    EXPECT_FALSE(Call<ServersRequest>());
    RunFor(1.1);

    MakeClient();
    EXPECT_TRUE(IsSilent());
}

TEST_F(Pipeline, CallsThatTheLoginDoesNotAllowAreRefusedAtOnce)
{
    using enum AuthorizationState;
    struct
    {
        AuthorizationState State;
        int ValidHours;
        bool MayFinishRegistration, MayAskForMoney;
    } cases[] = {
        {Unregistered, 1, false, false},
        {RegistrationInProgress, 1, true, false},
        {RegistrationCompleted, 1, true, true},
        {RegistrationCompleted, -1, false, false},
    };
    ASSERT_TRUE(IsSilent());
    for (auto& c : cases)
    {
        _tokens->SetToken("t", "", {}, DateTimeOffset(DateTime::UtcNow() + TimeSpan::FromHours(c.ValidHours)));
        _tokens->UpdateAuthorizationState(c.State);
        _listener.Heard.clear();

        EXPECT_TRUE(Call<ServersRequest>());
        EXPECT_EQ(Call<FinishRegisterRequest>(), c.MayFinishRegistration);
        EXPECT_EQ(Call<CurrencyRequest>(), c.MayAskForMoney);
        EXPECT_EQ(_listener.Heard,
                  Texts(!c.MayFinishRegistration + !c.MayAskForMoney, "UnauthorizedResponse 0 for nothing"));
    }
}

TEST_F(Pipeline, AServerWithoutATokenSendsNothingThatNeedsOne)
{
    _client = std::make_shared<Api::HttpClient>(std::make_unique<HttpRequestDispatcher>("127.0.0.1", _peer.Port()),
                                                std::make_shared<StaticTokenProvider>(std::nullopt));
    _client->AddListener(_listener);
    auto authorized = std::make_shared<int>();
    _client->OnAuthorized.Add([authorized] { ++*authorized; });

    EXPECT_FALSE(Call<ServerPingRequest>());
    EXPECT_TRUE(LogHolds("ServerPingRequest) without any token."));
    EXPECT_TRUE(IsSilent());
    EXPECT_EQ(*authorized, 1);
}

TEST_F(Pipeline, ListenersJoinAndLeaveWithTheNextAnswer)
{
    RecordingListener leaving, joining;
    auto remove = _client->AddListener(leaving);
    Call<CurrencyRequest>(); // refused before anybody has joined

    _listener.OnEvent = [&] {
        _client->AddListener(joining);
        remove();
        _listener.OnEvent = nullptr;
    };
    ASSERT_TRUE(IsSilent());
    LogIn();
    Call<CurrencyRequest>();
    Answer(JsonAnswer("{}"));

    EXPECT_EQ(leaving.Heard, (Texts{"GetRegionResponse 200 for GetRegionRequest", "update"}));
    EXPECT_EQ(joining.Heard, Texts{"CurrencyResponse 200 for CurrencyRequest"});
}

TEST_F(Pipeline, AListenerMayFailOrDestroyAnything)
{
    auto other = std::make_unique<RecordingListener>();
    _client->AddListener(*other);
    for (int i = 0; i < 4; ++i)
        Call<ServersRequest>();

    _listener.OnEvent = [] { throw Error("broken"); };
    Answer(JsonAnswer("{}"));
    EXPECT_EQ(other->Heard, Texts());
    EXPECT_EQ(_log.Lines(), Texts{"Exception: broken"});

    _listener.OnEvent = [&] { other = nullptr; };
    Answer(JsonAnswer("{}"));
    _listener.OnEvent = [&] { _client = nullptr; };
    Answer(JsonAnswer("{}"));

    _listener.OnEvent = nullptr;
    MakeClient();
    EXPECT_TRUE(IsSilent());
}

TEST_F(Pipeline, AnAwaitedCallAlwaysEnds)
{
    auto outcome = std::make_shared<std::string>();
    auto await = [&](std::shared_ptr<const HttpRequestBase> request) {
        outcome->clear();
        RunTask([outcome, request, &client = *_client]() -> Task<> {
            auto result = co_await Api::HttpClientExt::CallAsync<OfferFriendshipResponse, OfferFriendshipErrorResponse>(
                client, request);
            try
            {
                if (auto* failure = result.AsErr())
                    std::rethrow_exception(failure->Cause);
                *outcome = result.AsOk()->Value ? "value" : "no value";
            }
            catch (const Api::AsyncHttpCallException<OfferFriendshipErrorResponse>& error)
            {
                *outcome = Format("error {0}", error.ErrorInfo->ErrorCode);
            }
            catch (const Error& error)
            {
                *outcome = error.Message();
            }
        }).Forget();
    };
    struct
    {
        std::function<void()> Happens;
        std::string Outcome;
    } cases[] = {
        // not authorized yet: it waits for that
        {[&] { IsSilent(), LogIn(), Answer(JsonAnswer("{}")); }, "value"},
        {[&] { Answer(JsonAnswer(R"({"error":1002})", 400)); }, "error 1002"},
        {[&] { Answer(JsonAnswer("{}", 401)); }, "no value"},
        {[&] { Answer({}), _tokens->UpdateAuthorizationState(AuthorizationState::RegistrationInProgress); },
         "The answer to the call cannot be read."},
        {[&] { LogIn(); }, "The call was refused."},
        {[&] { _client = nullptr; }, "Cannot access a disposed object: HttpClient"},
    };

    await(std::make_shared<CurrencyRequest>());
    EXPECT_EQ(*outcome, "Types not match");
    for (auto& c : cases)
    {
        await(std::make_shared<OfferFriendshipRequest>("CODE"));
        c.Happens();
        RunUntil([&] { return !outcome->empty(); });
        EXPECT_EQ(*outcome, c.Outcome);
    }
}

TEST_F(Pipeline, StreamsHearEachEventOnceAndEndWithTheClient)
{
    using Bridge = Api::HttpClientReactiveBridgeExtensions;
    auto heard = std::make_shared<std::string>();
    auto note = [heard](char letter) { return Delegate<void()>([=] { *heard += letter; }); };
    auto events = Bridge::ToEventObservable(*_client);

    events.Subscribe(note('x'))->Dispose();
    auto first = events.Subscribe(note('a'));
    Bridge::ToEventObservable(*_client).Subscribe(note('b'), note('B'));
    Bridge::ToConnectionUpdateObservable(*_client).Subscribe(note('u'), note('U'));
    IsSilent();
    first->Dispose();
    LogIn();
    IsSilent();
    _client = nullptr;

    EXPECT_EQ(*heard, "abubBU");
    EXPECT_THROW(events.Subscribe(note('x')), InvalidOperationError);
}

TEST_F(Pipeline, ADevelopersLogShowsAnswersButNoSecret)
{
    SetPlatform(PlatformKind::Developer);
    LogIn();
    const auto device = Guid::New();
    for (auto* body :
         {R"({"result":{"token":"new-secret","socket_token":"secret","lifetime":77}})",
          R"({"other":[{"social_links":{"a":"secret"},"social_guid":"secret"}]})", R"({"result":{"token":"cut-secret)"})
    {
        Call<AuthorizeByGuidRequest>(device);
        Answer(JsonAnswer(body));
    }
    Call<CurrencyRequest>();
    Answer(JsonAnswer("{}"));
    Call<ServerPingRequest>();
    Answer(JsonAnswer("{}"));
    SetPlatform(PlatformKind::Standalone);

    EXPECT_TRUE(LogHolds("\"lifetime\":77"));
    EXPECT_EQ(_log.Lines().back(),
              "Log: HTTP response for [GET] " + _peer.Url("/private/v1/bank/") +
                  "\nRequest Token: ***\nApp Version: ???\nResponse Status: 200\nResponse body:\n{}");
    EXPECT_FALSE(LogHolds("secret"));
    EXPECT_FALSE(LogHolds(device.ToString()));
}

}
}
