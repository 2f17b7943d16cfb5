#include "client/battle/facade/battle_facade.h"
#include "config/app_settings/player_settings.h"
#include "core/basis/string_extension.h"
#include "core/bus/message_pub_sub.h"
#include "engine/net/ping.h"
#include "meta/analytics_events.h"
#include "meta/matching/best_server_region_detector.h"
#include "meta/social_login/social_login_storage.h"
#include "meta/states/player_profile_state.h"
#include "tests/support/client_test.h"
#include "tests/support/local_meta_server.h"

namespace App::Client
{

using namespace Lib::Engine;
using namespace Mechanic::SocialLogin;
using Lib::Basis::MessagePubSub;

// The client reaches the meta server over a line that can hold requests back and spoil answers.
class LoginTest : public ClientTest
{
protected:
    static constexpr const char* veteran = "00000001-0000-4000-8000-000000000001";

    const bool HasConfigs = LoadGameConfigs(); // the server needs them
    LocalMetaServer Server{"veteran"};
    ScriptedPeer Line;
    std::optional<std::vector<WebExchange>> Held;
    std::function<void(const std::string& path, HttpResponse& answer)> Spoil;

    LoginTest()
    {
        Line.Rule = [this](WebExchange exchange) {
            Held ? Held->push_back(std::move(exchange)) : PassOn(std::move(exchange));
        };
    }

    void PassOn(WebExchange exchange)
    {
        const auto request = exchange.Request;
        HttpHeaders headers;
        for (auto& header : request.Headers)
            if (auto& [name, value] = header; name != "Host" && name != "Content-Length")
                headers.push_back(header);

        SendHttp(
            {request.Method == "GET" ? HttpMethod::Get : HttpMethod::Post,
             Format("http://127.0.0.1:{0}{1}", Server.Port(), request.Target), headers, request.Body},
            [spoil = Spoil, waiting = std::make_shared<WebExchange>(std::move(exchange))](const HttpResult& result) {
                auto answer = JsonAnswer(result.Response.Body, result.Response.Status);
                if (spoil)
                    spoil(waiting->Request.Target, answer);
                waiting->Answer(answer);
            });
    }

    void Start(const std::string& device, std::uint16_t port)
    {
        StartClient({"--playerGuid", device, "--metaPort", std::to_string(port)});
    }

    static bool IsMetaActive() { return !ClientApp::Instance().PendingFacade(); }

    static std::string RouteAfterLoadingScreen()
    {
        PlayUntil([] { return !LoadingScreenView::IsShown(); });
        return Route();
    }

    static std::string Name()
    {
        return MetaFacade::Current().GetStateProperty<Meta::States::PlayerProfileState>().Value()->Profile->Name;
    }

    static void ChooseClass(const std::string& name)
    {
        MessagePubSub::Instance().Publish<Settings::RegisterPlayerData>(
            {"melee", name, false, Mechanic::Battle::Model::BattleViewType::PlayerType::PlayerMale});
    }

    int CountOf(std::string_view path) const
    {
        return int(std::ranges::count_if(Line.Requests, [&](auto& request) { return request.Target.contains(path); }));
    }

    auto IndexOf(std::string_view path) const
    {
        return std::ranges::find_if(Line.Requests, [&](auto& request) { return request.Target.contains(path); }) -
               Line.Requests.begin();
    }
};

TEST_F(LoginTest, AKnownPlayerReachesTheMainRouteWhoeverWinsTheRace)
{
    // frames without time: the loading screen never gets opaque
    Start(veteran, Server.Port());
    RunUntil([] { return MetaFacade::Current().IsReady().Value(); });
    EXPECT_FALSE(IsMetaActive());
    EXPECT_EQ(RouteAfterLoadingScreen(), "MetaMainRoute");
    EXPECT_EQ(Name(), "Veteran");

    for (const bool hasOldToken : {false, true})
    {
        SCOPED_TRACE(hasOldToken);
        Line.Requests.clear();
        Held.emplace();
        Start(veteran, Line.Port());
        PlayUntil(&IsMetaActive);
        RunFor(2);
        EXPECT_TRUE(LoadingScreenView::IsShown());
        for (auto held = *std::exchange(Held, std::nullopt); auto& exchange : held)
            PassOn(std::move(exchange));
        EXPECT_EQ(RouteAfterLoadingScreen(), "MetaMainRoute");
        EXPECT_EQ(Name(), "Veteran");
        EXPECT_LT(IndexOf("auth/guid"), IndexOf("private/")) << "they go one by one";
    }

    StartClient({"-disableMeta"});
    EXPECT_EQ(RouteAfterLoadingScreen(), "MetaMainRoute");
}

TEST_F(LoginTest, ANewcomerChoosesHisClassOnceAndGoesWhereHisFlagsSay)
{
    const auto reports = std::make_shared<int>();
    MessagePubSub::Instance().Subscribe<Meta::Analytics::Events::RegistrationCompleted>([=](auto&) { ++*reports; });

    // without the tutorial's flag, and with a second run before the choice
    Spoil = [](auto&, HttpResponse& answer) {
        answer.Body = Lib::Basis::ReplaceMulti(answer.Body, {{"BattleTutorial_target", "Other_target"}});
    };
    const auto device = Guid::New().ToString();
    Start(device, Line.Port());
    EXPECT_EQ(RouteAfterLoadingScreen(), "MetaStartClassesRoute");
    const auto account = ClientApp::Instance().ProfileGuid();
    Start(device, Line.Port());
    EXPECT_EQ(RouteAfterLoadingScreen(), "MetaStartClassesRoute");
    EXPECT_EQ(ClientApp::Instance().ProfileGuid(), account);

    ChooseClass("Ada");
    PlayUntil([] { return MetaFacade::Current().IsReady().Value(); });
    EXPECT_FALSE(Battle::BattleFacade::Find());
    EXPECT_EQ(Name(), "Ada");
    EXPECT_EQ(CountOf("finish_registration"), 1);

    Start(Guid::New().ToString(), Server.Port());
    EXPECT_EQ(RouteAfterLoadingScreen(), "MetaStartClassesRoute");
    ChooseClass("Bea");
    RunUntil([] { return Battle::BattleFacade::Find(); });
    EXPECT_TRUE(Battle::BattleFacade::Find()->IsTutorial());
    EXPECT_EQ(Settings::PlayerSettings::GetPlayerStartClass()->Name, "Bea");
    EXPECT_EQ(*reports, 1); // for the device, not the account
}

TEST_F(LoginTest, ALinkLogsInInPlaceOfTheDevice)
{
    const auto device = Guid::New().ToString();
    SetCommandLine({"--playerGuid", device, "--metaPort", std::to_string(Line.Port())});
    const auto intend = [] {
        const auto intent = Storage::SocialLinkIntent::Instance();
        intent->Social = Model::SocialService::Google;
        intent->Token = "somebody";
        intent->SocialGuid = Guid::New().ToString();
        intent->Save();
        return intent->SocialGuid;
    };

    const auto links = Storage::SocialLoginInfo::Instance();
    links->SocialGuids = {veteran};
    links->SocialServices = {Model::SocialService::Facebook};
    links->Save();
    intend(); // there is no token to finish it with
    Start(device, Line.Port());
    EXPECT_EQ(RouteAfterLoadingScreen(), "MetaMainRoute");
    EXPECT_EQ(Name(), "Veteran");
    EXPECT_EQ(CountOf("service/link"), 0);

    const auto linked = intend();
    Start(device, Line.Port());
    EXPECT_EQ(RouteAfterLoadingScreen(), "MetaMainRoute");
    EXPECT_EQ(Name(), "Veteran");
    EXPECT_EQ(CountOf("service/link"), 1);
    EXPECT_EQ(Storage::SocialLoginInfo::Instance()->GetSocialGuid().ToString(), linked);
}

TEST_F(LoginTest, AnOldVersionStaysBehindItsPopup)
{
    Server.Stop();
    Server.Options.MinVersion = LocalMeta::TryParseVersion("999.0.0");
    Server.Start();
    Start(veteran, Line.Port());
    PlayUntil([] { return IsMetaActive() && Shows("out of date"); });
    RunFor(MetaFacade::REQUIRED_STATES_TIMEOUT);
    EXPECT_TRUE(Shows("out of date"));
    EXPECT_FALSE(Shows("Signing in"));
    EXPECT_EQ(CountOf("pre_register"), 0);
}

// As behind many firewalls. Regions are measured for as long as a login may take.
TEST_F(LoginTest, ARegionThatAnswersNoPingIsNoFailedLogin)
{
    struct Silence final : Ping
    {
        State Poll() override { return State::Waiting; }
        std::int32_t Milliseconds() const override { return 0; }
    };
    Ping::StandIn = [](auto&) { return std::make_unique<Silence>(); };
    Start(veteran, Line.Port());
    RunUntil([] { return Mechanic::Matching::Impl::Client::BestServerRegionDetector::Instance().HasRegions(); });
    RunFor(MetaFacade::REQUIRED_STATES_TIMEOUT + 1);
    EXPECT_FALSE(Shows("Signing in"));
    EXPECT_EQ(RouteAfterLoadingScreen(), "MetaMainRoute");
    Ping::StandIn = nullptr;
}

// Which answers are spoilt, and whether it is the login that they hold up.
struct Trouble
{
    const char* Path;
    std::function<void(HttpResponse&)> Spoil;
    int Requests;
    bool IsLogin = true;

    friend void PrintTo(const Trouble& trouble, std::ostream* out) { *out << trouble.Path; }
};

static std::function<void(HttpResponse&)> Refuse(int status)
{
    return [=](HttpResponse& answer) { answer = JsonAnswer("{}", status); };
}

// each in a process of its own, or a login would meet the one before
class StuckLoginTest : public LoginTest, public testing::WithParamInterface<Trouble>
{};

// What the menus wait for after the login is asked for until it comes, also without a press.
TEST_P(StuckLoginTest, SaysSoAndGetsThroughAtARetry)
{
    const auto& trouble = GetParam();
    Spoil = [&](const std::string& path, HttpResponse& answer) {
        if (path.contains(trouble.Path))
            trouble.Spoil(answer);
    };
    Start(veteran, Line.Port());
    PlayUntil([&] {
        return IsMetaActive() && CountOf(trouble.Path) >= trouble.Requests &&
               (trouble.IsLogin || ClientApp::Instance().ProfileGuid() != Guid());
    });
    RunFor(1);
    EXPECT_FALSE(Shows("Signing in"));

    const auto told = Format("Signing in at 127.0.0.1:{0} failed.", Line.Port());
    RunUntil([&] {
        RunFrame(0.05);
        return Shows(told);
    });

    Spoil = nullptr;
    if (trouble.IsLogin)
    {
        FindFirst<LoadingScreenView>()->OnRetryButtonClick();
        EXPECT_FALSE(Shows("Signing in"));
    }
    EXPECT_EQ(RouteAfterLoadingScreen(), "MetaMainRoute");
}

INSTANTIATE_TEST_SUITE_P(, StuckLoginTest,
                         testing::Values(Trouble{"v1/version", Refuse(500), 2}, Trouble{"v1/servers", Refuse(400), 3},
                                         Trouble{"auth/guid", Refuse(401), 1},
                                         Trouble{"battle_pass", Refuse(400), 1, false},
                                         Trouble{"v1/bank", Refuse(400), 1, false},
                                         Trouble{"/",
                                                 [](HttpResponse& answer) {
                                                     if (answer.Body.contains("register_status"))
                                                         answer.Body = Lib::Basis::ReplaceMulti(
                                                             answer.Body, {{R"("uuid":")", R"("uuid":"x)"}});
                                                 },
                                                 8}));

}
