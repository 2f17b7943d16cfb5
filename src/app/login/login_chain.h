#pragma once

#include "app/meta/meta_facade.h"
#include "meta/social_login/social_login_handler.h"
#include "meta/social_login/social_login_model.h"
#include "net/meta/login/app_version_checker.h"
#include "net/meta/login/http_authorization_handler.h"

namespace App::Settings
{
struct RegisterPlayerData;
}

namespace App::Client
{

// The login at one meta server, and the connections that it opens. It begins when it is made, and each step is the
// answer to the one before:
//
//   version -> a social link that was left unfinished -> nearest region -> pre-registration -> token -> account
//
// An old version ends it behind the loading screen.
class LoginChain final : public Lib::Engine::Disposable, public Lib::Engine::Receiver
{
public:
    using Account = Lib::Net::Http::HttpAuthorizationHandler::AccountInfoResult;

    // The regions are measured, which may have taken a while.
    Lib::Engine::EventList<> OnRegionKnown;

    // The account still needs its start class.
    Lib::Engine::EventList<const Account&> OnRegistrationContinue;

    // With "is new". It comes again with each later answer about the account.
    Lib::Engine::EventList<const Account&, bool> OnRegistrationCompleted;

    LoginChain(Api::Protocol::Http::MetaClientFactory& factory, const std::string& address, std::uint32_t port,
               Lib::Engine::Guid playerGuid);

    // what logs in: the one given, or that of a linked account
    Lib::Engine::Guid PlayerGuid() const { return _playerGuid; }

    const Meta::MetaFacade::Connection& Connection() const { return _connection; }

    bool AwaitsRegion() const { return _awaitsRegion; }
    void FinishRegistration(const Settings::RegisterPlayerData& player);

    void Dispose() override;

private:
    void OnVersionConfirmed();
    bool ResumeSocialLink();
    void OnSocialLinkEnded();
    void OnRegionFound(const std::optional<std::string>& region);
    void OnRegistrationStarted();
    void PassOnContinue(const Account& account) { OnRegistrationContinue.Raise(account); }
    void PassOnCompleted(const Account& account, bool isNew) { OnRegistrationCompleted.Raise(account, isNew); }

    Lib::Engine::Guid _playerGuid;
    const std::shared_ptr<Lib::Net::Http::AuthorizationTokenHolder> _tokenHolder;
    const Meta::MetaFacade::Connection _connection;
    Mechanic::Meta::Requests _requests;
    Lib::Net::Http::AppVersionChecker _versionChecker;
    std::optional<Mechanic::SocialLogin::Impl::Client::SocialLoginHandler> _socialLoginHandler;
    std::optional<Mechanic::SocialLogin::Model::SocialLoginModelFinishIntent> _finishIntentModel;
    std::optional<Lib::Net::Http::HttpAuthorizationHandler> _authorizationHandler;
    Lib::Basis::Unsubscriber _regionSubscription;
    bool _awaitsRegion = false;
};

}
