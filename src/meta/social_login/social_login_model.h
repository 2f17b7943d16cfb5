#pragma once

#include "core/bus/unsubscriber.h"
#include "engine/loop/delayed_call.h"
#include "meta/i_meta_host.h"
#include "meta/social_login/service_login.h"
#include "meta/social_login/social_link_messages.h"
#include "meta/social_login/social_login_storage.h"

namespace Mechanic::SocialLogin::Model
{

using Impl::Client::AccountProgressInfo;

// Hears how a link ends. It is disposed in two steps: at once it stops acting and logs what still reaches it; a frame
// later it stops listening.
class ASocialLinkModel : public Lib::Engine::Disposable, public Lib::Engine::Receiver
{
public:
    Lib::Engine::EventList<> OnLinkFinished;
    Lib::Engine::EventList<> OnLinkFailed;

    void Dispose() final;

protected:
    explicit ASocialLinkModel(std::string name);

    // the identity belongs to the other account
    virtual void OnConflict(const AccountProgressInfo& current, const AccountProgressInfo& other) = 0;
    virtual void OnOtherAccountKept(const AccountProgressInfo& account) = 0;
    virtual void Release() { _unsubscriber.UnsubscribeAll(); }

    // false, with a line in the log, once it is disposed
    bool MayAct() const;
    void Fail();
    void LogError(const std::string& text) const;

private:
    void OnLinked(const Impl::Client::Messages::SocialLinkResponseMessage& message);
    void OnResolved(const Impl::Client::Messages::SocialLinkResolveConflictResponseMessage& message);
    void OnFailed(const Impl::Client::Messages::SocialLinkFailedResponseMessage&);

    const std::string _name;
    Lib::Basis::Unsubscriber _unsubscriber;
    Lib::Engine::DelayedCall _release;
    bool _disposed = false;
};

// Links the account to an outside service, for the dialog of the settings. Choosing the other account of a conflict
// raises nothing: the game logs in anew.
class SocialLoginModel final : public ASocialLinkModel
{
public:
    // the current account, then the other one
    Lib::Engine::EventList<const AccountProgressInfo&, const AccountProgressInfo&> OnFoundExistingAccountNeedToChoose;
    // also when the outside service fails
    Lib::Engine::EventList<> OnUserAbortedSocialAuth;

    explicit SocialLoginModel(Meta::IMetaHost& host) : ASocialLinkModel("SocialLoginModel"), _host(host) {}

    bool IsLinked(SocialService service) const { return Storage::SocialLoginInfo::Instance()->IsLinked(service); }
    bool HasSignInFailed() const { return _serviceLogin && _serviceLogin->HasFailed(); }
    void LinkToSocial(SocialService service);
    void FinishLinkSelectingAccount(const AccountProgressInfo& selectedAccount);

private:
    void OnAuthFinished(bool isSuccess, const std::string& token, SocialService service);
    void OnConflict(const AccountProgressInfo& current, const AccountProgressInfo& other) override;
    void OnOtherAccountKept(const AccountProgressInfo& account) override;
    void Release() override;

    Meta::IMetaHost& _host;
    std::unique_ptr<Services::ServiceLogin> _serviceLogin;
    Storage::SocialLinkIntent _linkInProgress; // not stored while the player chooses
};

// Finishes, at the game's start, a link that was interrupted. It offers no choice: a conflict is a failure.
class SocialLoginModelFinishIntent final : public ASocialLinkModel
{
public:
    SocialLoginModelFinishIntent() : ASocialLinkModel("SocialLoginModelFinishIntent") {}

    void TryToFinishIntent();

private:
    void OnConflict(const AccountProgressInfo&, const AccountProgressInfo&) override { Fail(); }
    void OnOtherAccountKept(const AccountProgressInfo& account) override;
};

}
