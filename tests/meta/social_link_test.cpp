#include "meta/social_login/social_login_handler.h"
#include "meta/social_login/social_login_model.h"
#include "tests/meta/services_test.h"
#include "tests/support/fake_phone.h"

namespace Mechanic::Meta::Testing
{

using namespace SocialLogin::Model;
using namespace SocialLogin::Storage;

class SocialLinkTest : public ServicesTest
{
protected:
    SocialLinkTest()
    {
        SocialLinkIntent::ClearAll();
        SocialLoginInfo::ClearAll();
        _handler.emplace(_requests);
        _model.emplace(Host());
        Follow(*_model);
        _model->OnUserAbortedSocialAuth.Add([this] { _end = "aborted"; });
        _model->OnFoundExistingAccountNeedToChoose.Add([this](auto& current, auto& other) {
            _accounts = {current, other};
            _end = "conflict";
        });
        LogIn();
    }

    void Follow(ASocialLinkModel& model)
    {
        model.OnLinkFinished.Add([this] { _end = "finished"; });
        model.OnLinkFailed.Add([this] { _end = "failed"; });
    }

    std::string End()
    {
        RunUntil([&] { return !_end.empty(); });
        EXPECT_EQ(SocialLinkIntent::Instance()->Social, SocialService::None);
        return std::exchange(_end, "");
    }

    std::string Link(SocialService service)
    {
        _model->LinkToSocial(service);
        return End();
    }

    // The veteran links the identity; then a newcomer on another phone tries to. Gives the veteran's social GUID.
    Guid MeetConflict()
    {
        EXPECT_EQ(Link(SocialService::Google), "finished");
        const auto login = SocialLoginInfo::Instance()->GetSocialGuid();
        SocialLoginInfo::ClearAll();
        _player->StartLogin(Guid::New());
        RunUntil([&] { return _player->IsLoggedIn(); });
        EXPECT_EQ(Link(SocialService::Google), "conflict");
        return login;
    }

    Installed<ISignIn, FakeSignIn> _signIn;
    Requests _requests{*_player->Client, Host()};
    std::optional<SocialLogin::Impl::Client::SocialLoginHandler> _handler;
    std::optional<SocialLoginModel> _model;
    std::vector<AccountProgressInfo> _accounts;
    std::string _end;
};

TEST_F(SocialLinkTest, AFreeIdentityBecomesTheLogin)
{
    EXPECT_EQ(Link(SocialService::Apple), "finished");
    EXPECT_TRUE(_model->IsLinked(SocialService::Apple));
    EXPECT_FALSE(_model->IsLinked(SocialService::Google));

    const auto login = SocialLoginInfo::Instance()->GetSocialGuid();
    EXPECT_EQ(_server.LogIn(login).Uuid, _player->Tokens->UserId());
}

TEST_F(SocialLinkTest, NoFailureLeavesTheDialogWaiting)
{
    Allow("line 1");
    for (auto [status, body] : {std::pair{400, R"({"error":1})"}, {200, "{}"}, {200, "<html>"}})
    {
        Forge("SocialLinkRequest", status, body);
        EXPECT_EQ(Link(SocialService::Facebook), "failed") << body;
    }
    for (auto outcome : {SignInResult::Outcome::Cancelled, SignInResult::Outcome::OtherCredential})
    {
        _signIn->Result.What = outcome;
        EXPECT_EQ(Link(SocialService::Apple), "aborted");
    }
    EXPECT_FALSE(SocialLoginInfo::Instance()->IsLinked());
}

TEST_F(SocialLinkTest, OfTwoAccountsTheCurrentOneChangesNothingAndTheOtherLogsInAnew)
{
    const auto veteran = MeetConflict();
    _model->FinishLinkSelectingAccount(_accounts.at(0));
    EXPECT_EQ(End(), "finished");
    EXPECT_FALSE(SocialLoginInfo::Instance()->IsLinked());

    EXPECT_EQ(Link(SocialService::Google), "conflict");
    _model->FinishLinkSelectingAccount(_accounts.at(1));
    EXPECT_TRUE(Holds(Settle(), {"host reconnect"}));
    EXPECT_EQ(SocialLoginInfo::Instance()->GetSocialGuid(), veteran);
}

TEST_F(SocialLinkTest, AnInterruptedChoiceIsSentAgainOnce)
{
    const auto veteran = MeetConflict();
    _model->FinishLinkSelectingAccount(_accounts.at(1));
    _model.reset();
    Settle();
    auto interrupted = *SocialLinkIntent::Instance();

    ASSERT_TRUE(SocialLinkIntent::BeginRetry());
    EXPECT_FALSE(SocialLinkIntent::BeginRetry());
    EXPECT_EQ(SocialLinkIntent::Instance()->Social, SocialService::None);

    interrupted.Save();
    SocialLoginModelFinishIntent finish;
    Follow(finish);
    finish.TryToFinishIntent();
    EXPECT_EQ(End(), "finished");
    EXPECT_EQ(SocialLoginInfo::Instance()->GetSocialGuid(), veteran);
}

TEST_F(SocialLinkTest, TheLastKnownLinkLogsIn)
{
    const auto first = Guid::New(), last = Guid::New();
    AccountProgressInfo account;
    account.SocialLinks = {{"google", first.ToString()}, {"facebook", last.ToString()}, {"pigeon", first.ToString()}};
    SocialLoginInfo::Instance()->SwitchToAnotherAccount(GetSocialToSocialGuid(account));
    EXPECT_EQ(SocialLoginInfo::Instance()->GetSocialGuid(), last);
    EXPECT_TRUE(WasLogged("pigeon"));
}

TEST_F(SocialLinkTest, ADisposedModelOnlyLogs)
{
    _model->Dispose();
    Publish(SocialLogin::Impl::Client::Messages::SocialLinkFailedResponseMessage());
    EXPECT_EQ(_end, "");
    EXPECT_TRUE(WasLogged("Trying to use SocialLoginModel after it was disposed."));
}

}
