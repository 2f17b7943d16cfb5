#include "engine/base/device_id.h"
#include "engine/base/files.h"
#include "engine_support/prefs/stored_secret.h"
#include "net/meta/login/app_version_checker.h"
#include "net/meta/login/http_authorization_handler.h"
#include "net/meta/protocol/store_api.h"
#include "tests/net/meta/meta_client_test.h"

namespace Lib::Net::Http
{
namespace
{

const std::string PreRegister = "/public/v1/pre_register/guid/";
const std::string Authorize = "/public/v1/auth/guid/";
const std::string Finish = "/private/v1/account/finish_registration/";
const Engine::HttpResponse ErrorPage{502, {{"Content-Type", "text/html"}}, "<html>"};

Engine::HttpResponse Account(const std::string& status)
{
    return JsonAnswer(R"({"result":{"register_status":")" + status + "\"}}");
}

Engine::HttpResponse Token(const std::string& token = "first-secret")
{
    return JsonAnswer(R"({"result":{"token":")" + token + R"(","socket_token":"socket-secret","lifetime":3600,)" +
                      R"("uuid":"00000000-0000-4000-8000-000000000001"}})");
}

class Login : public MetaClientTest
{
protected:
    Login()
    {
        Basis::ProcessServices::Instance().ReportAuthorized = Note("telemetry");
        _client->OnAuthorized.Add(Note("authorized"));
        _handler->OnRegistrationStarted.Add(Note("started"));
        _handler->OnRegistrationContinue.Add([note = Note("continue")](auto&) { note(); });
        _handler->OnRegistrationRefused.Add(
            [events = _events](bool isUnclear) { events->push_back(isUnclear ? "unclear" : "refused"); });
        _handler->OnRegistrationCompleted.Add(
            [events = _events](auto&, bool isNew) { events->push_back(isNew ? "new" : "returning"); });
    }

    Delegate<void()> Note(std::string event) const
    {
        return [events = _events, event] { events->push_back(event); };
    }

    Texts TakeEvents() { return std::exchange(*_events, {}); }
    void FinishRegister()
    {
        _handler->FinishRegister("Ann", Mechanic::Profile::Model::CharacterProfile::Empty().PlayerType, "mage");
    }

    void LogInAs(const std::string& status)
    {
        _handler->Initialize();
        ASSERT_EQ(Answer(Account(status)), PreRegister);
        ASSERT_EQ(Answer(Token()), Authorize);
    }

    // The request fails in each of these ways in turn, and comes again 2 s later.
    void ExpectRepetitions(const std::string& target, const std::vector<Engine::HttpResponse>& failures)
    {
        for (auto& failure : failures)
        {
            ASSERT_EQ(Answer(failure), target) << failure.Status << failure.Body;
            RunFor(1.9);
            ASSERT_TRUE(IsSilent());
            RunFor(0.2);
        }
    }

    std::shared_ptr<Texts> _events = std::make_shared<Texts>();
    std::unique_ptr<HttpAuthorizationHandler> _handler =
        std::make_unique<HttpAuthorizationHandler>(Guid::New(), _client, _tokens, "eu");
};

TEST_F(Login, AReturningPlayerIsLetIn)
{
    LogInAs("completed");
    EXPECT_EQ(TakeEvents(), (Texts{"started", "telemetry", "authorized", "returning"}));
    EXPECT_EQ(_tokens->UserId().ToString(), "00000000-0000-4000-8000-000000000001");
    EXPECT_EQ(_tokens->SocketAuthToken(), "socket-secret");

    _handler->Initialize();
    Call<AccountMetaDataUpdateRequest>();
    Answer(Account("completed"));
    Call<AccountInfoRequest>();
    Answer(Account("completed"));
    EXPECT_EQ(TakeEvents(), Texts{"returning"});
    EXPECT_TRUE(IsSilent());
}

TEST_F(Login, ANewPlayerFinishesHisRegistrationFirst)
{
    LogInAs("in_progress");
    EXPECT_EQ(TakeEvents(), (Texts{"started", "telemetry", "continue"}));
    EXPECT_FALSE(Call<CurrencyRequest>());

    FinishRegister();
    Answer(Account("in_progress"));
    EXPECT_EQ(TakeEvents(), Texts());

    FinishRegister();
    EXPECT_EQ(Answer(Account("completed")), Finish);
    EXPECT_EQ(_peer.Requests.back().Body, R"({"metadata":{"Name":"Ann","PlayerType":"PlayerFemale"},"class":"mage"})");
    EXPECT_EQ(TakeEvents(), (Texts{"authorized", "new"}));
}

TEST_F(Login, AnExpiredTokenIsRenewedOnceForAllRefusedCalls)
{
    LogInAs("completed");
    TakeEvents();
    TokenData::Instance()->ValidUntil = DateTimeOffset::UtcNow();

    for (auto& answer : {JsonAnswer("{}", 403), JsonAnswer("{}", 401), Token("second-secret")})
    {
        EXPECT_FALSE(Call<CurrencyRequest>());
        EXPECT_FALSE(Call<CurrencyRequest>());
        EXPECT_EQ(Answer(answer), Authorize);
        RunFor(3);
        EXPECT_TRUE(IsSilent());
    }
    EXPECT_EQ(TakeEvents(), (Texts{"telemetry", "authorized", "returning"}));
    Call<CurrencyRequest>();
    EXPECT_EQ(FindHeader(_peer.Next().Request.Headers, "X-QUELM-TOKEN"), "second-secret");
}

TEST_F(Login, AFailureThatIsNotThePlayersIsRepeatedOrToldWhereHeWaits)
{
    Clock::SetTimeScale(0);
    _handler->Initialize();
    ExpectRepetitions(PreRegister, {JsonAnswer("{}", 400), JsonAnswer("{}", 401), JsonAnswer("{}", 500), ErrorPage,
                                    JsonAnswer("{}")});
    ASSERT_EQ(Answer(Account("in_progress")), PreRegister);
    ExpectRepetitions(Authorize, {JsonAnswer("{}", 500), ErrorPage, JsonAnswer("{"), JsonAnswer("{}")});
    ASSERT_EQ(Answer(Token()), Authorize);

    EXPECT_EQ(TakeEvents(), (Texts{"started", "telemetry", "continue"}));

    for (auto& failure : {JsonAnswer("{}", 500), ErrorPage, JsonAnswer("[]"), JsonAnswer("{}"), JsonAnswer("{}", 400)})
    {
        FinishRegister();
        ASSERT_EQ(Answer(failure), Finish);
        EXPECT_EQ(TakeEvents(), Texts{failure.Status == 400 ? "refused" : "unclear"});
        RunFor(3);
        EXPECT_TRUE(IsSilent());
    }

    // it doesn't even leave with a token that has expired
    TokenData::Instance()->ValidUntil = DateTimeOffset::UtcNow();
    FinishRegister();
    EXPECT_EQ(TakeEvents(), Texts{"unclear"});
    EXPECT_EQ(Answer(Token()), Authorize);
    EXPECT_EQ(TakeEvents(), (Texts{"telemetry", "continue"}));

    _peer.Rule = [](Engine::WebExchange exchange) { exchange.Cut(); };
    _dispatcher->SilentSeconds = 1;
    FinishRegister();
    RunUntil([&] {
        RunFor(0.02);
        return !_events->empty();
    });
    EXPECT_EQ(TakeEvents(), Texts{"unclear"});
}

TEST_F(Login, AListenerMayEndTheLoginInTheMiddle)
{
    _client->OnAuthorized.Add([&] {
        _handler = nullptr;
        _client = nullptr;
    });
    LogInAs("completed");
    EXPECT_EQ(TakeEvents(), (Texts{"started", "telemetry", "authorized"}));
}

TEST_F(Login, TheVersionIsCheckedUntilTheServerSaysYesOrNo)
{
    Basis::ProcessServices::Instance().SendDebugEvent = [note = Note("debug event")](auto, auto&, bool isFlushed) {
        EXPECT_TRUE(isFlushed);
        note();
    };
    _handler = nullptr;
    AppVersionChecker checker(_client);
    checker.OnVersionConfirmed.Add(Note("confirmed"));
    checker.OnOldVersionDetected.Add(Note("old"));

    checker.Init();
    ExpectRepetitions("/public/v1/version/",
                      {JsonAnswer("{}", 500), JsonAnswer("{}", 201), JsonAnswer("{}", 401), {.Status = 400}});
    EXPECT_EQ(_log.Lines().size(), 4u);
    EXPECT_TRUE(LogHolds("CheckVersionResponse with non-success status received!"));

    Answer(JsonAnswer("{}", 500));
    Clock::SetTimeScale(0);
    RunFor(3);
    EXPECT_TRUE(IsSilent());
    Clock::SetTimeScale(1);
    RunFor(2.1);
    Answer(JsonAnswer("{}"));
    EXPECT_EQ(TakeEvents(), (Texts{"debug event", "confirmed"}));

    checker.Init();
    Answer(JsonAnswer("{}", 400));
    RunFor(3);
    EXPECT_TRUE(IsSilent());
    EXPECT_EQ(TakeEvents(), Texts{"old"});
}

TEST_F(Login, SecretsOnTheDiskAreEncryptedOrTheOwnersAlone)
{
    LogInAs("completed");
    EXPECT_EQ(DeviceUniqueId(), DeviceUniqueId());

    auto files = Files::List(_setting.Data.Path);
    for (auto& file : files)
        EXPECT_FALSE(Files::ReadText(file).contains("secret")) << file;
    using enum std::filesystem::perms;
    for (auto* name : {"device-id", "device-key"})
        EXPECT_EQ(status(_setting.Data.Path / name).permissions(), owner_read | owner_write);
}

TEST_F(Login, AStoredTokenIsReadUnlessItCannotBeDecrypted)
{
    LogInAs("completed");
    auto& store = SettingsStore::Instance();
    const auto encrypted = store.Get("AuthToken", "");
    const auto clear = Prefs::StoredSecret::Decrypt("AuthToken", encrypted).value();
    auto changed = encrypted;
    changed.back() = changed.back() == '0' ? '1' : '0';

    struct
    {
        std::string Stored, Token;
    } cases[] = {
        {encrypted, "first-secret"},
        {clear, "first-secret"},
        {changed, ""},
        {encrypted.substr(0, 20), ""},
        {Prefs::StoredSecret::Encrypt("Other", clear), ""},
    };
    for (auto& c : cases)
    {
        RecordedLog log;
        TokenData::ClearAll();
        store.Set("AuthToken", c.Stored);
        EXPECT_EQ(_tokens->AuthToken(), c.Token);
        EXPECT_EQ(_tokens->IsTokenValid(), !c.Token.empty());
        EXPECT_EQ(log.Lines().size(), c.Token.empty() ? 1u : 0u);
    }

    // as on another device
    Files::Delete(_setting.Data.Path / "device-key");
    EXPECT_FALSE(Prefs::StoredSecret::Decrypt("AuthToken", encrypted));
}

}
}
