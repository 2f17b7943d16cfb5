#include "meta/social_login/social_login_model.h"

#include "core/logging/debug_logger.h"
#include "meta/a_meta_service.h"

namespace Mechanic::SocialLogin::Model
{

using namespace Impl::Client::Messages;
using namespace Storage;
using Lib::Engine::Guid;
using Meta::Publish;

ASocialLinkModel::ASocialLinkModel(std::string name) : _name(std::move(name))
{
    using Self = ASocialLinkModel;
    auto& bus = Lib::Basis::MessagePubSub::Instance();
    AddTo(bus.Subscribe<SocialLinkResponseMessage>({this, &Self::OnLinked}), _unsubscriber);
    AddTo(bus.Subscribe<SocialLinkFailedResponseMessage>({this, &Self::OnFailed}), _unsubscriber);
    AddTo(bus.Subscribe<SocialLinkResolveConflictResponseMessage>({this, &Self::OnResolved}), _unsubscriber);
}

void ASocialLinkModel::Dispose()
{
    if (!std::exchange(_disposed, true))
        _release.After(0, {this, &ASocialLinkModel::Release});
}

bool ASocialLinkModel::MayAct() const
{
    if (_disposed)
        LogError("Trying to use " + _name + " after it was disposed.");
    return !_disposed;
}

void ASocialLinkModel::Fail()
{
    SocialLinkIntent::Clear();
    OnLinkFailed.Raise();
}

void ASocialLinkModel::LogError(const std::string& text) const
{
    Lib::Engine::Logging::DebugLogger::LogError(_name, text);
}

void ASocialLinkModel::OnLinked(const SocialLinkResponseMessage& message)
{
    if (!MayAct())
        return;

    if (message.OtherAccount)
        return OnConflict(message.CurrentAccount.value(), *message.OtherAccount);

    SocialLoginInfo::Instance()->FinishSocialLinking();
    OnLinkFinished.Raise();
}

void ASocialLinkModel::OnResolved(const SocialLinkResolveConflictResponseMessage& message)
{
    if (!MayAct())
        return;

    if (message.AccountInfo.AccountId != SocialLinkIntent::Instance()->CurrentAccount)
        return OnOtherAccountKept(message.AccountInfo);

    SocialLinkIntent::Clear();
    OnLinkFinished.Raise();
}

void ASocialLinkModel::OnFailed(const SocialLinkFailedResponseMessage&)
{
    if (MayAct())
        Fail();
}

void SocialLoginModel::LinkToSocial(SocialService service)
{
    if (!MayAct())
        return;

    auto login = Services::ServiceLogin::For(service);
    if (!login)
        return LogError(Lib::Engine::Format("Link to not supported social service {0}!", service));

    _serviceLogin = std::move(login);
    _serviceLogin->AuthFinished = {this, &SocialLoginModel::OnAuthFinished};
    _serviceLogin->Login();
}

void SocialLoginModel::OnAuthFinished(bool isSuccess, const std::string& token, SocialService service)
{
    if (!MayAct())
        return;

    if (!isSuccess)
        return OnUserAbortedSocialAuth.Raise();

    const auto socialGuid = Guid::New();
    _linkInProgress = {};
    _linkInProgress.Social = service;
    _linkInProgress.Token = token;
    _linkInProgress.SocialGuid = socialGuid.ToString();
    _linkInProgress.Save();
    Publish(SocialLinkRequestMessage{service, socialGuid, token});
}

void SocialLoginModel::OnConflict(const AccountProgressInfo& current, const AccountProgressInfo& other)
{
    SocialLinkIntent::Clear();
    _linkInProgress.CurrentAccount = current.AccountId;
    OnFoundExistingAccountNeedToChoose.Raise(current, other);
}

void SocialLoginModel::FinishLinkSelectingAccount(const AccountProgressInfo& selectedAccount)
{
    if (!MayAct())
        return;

    _linkInProgress.SelectedAccount = selectedAccount.AccountId;
    _linkInProgress.Save();
    Publish(SocialLinkResolveConflictRequestMessage{_linkInProgress.Social, selectedAccount.AccountId});
}

void SocialLoginModel::OnOtherAccountKept(const AccountProgressInfo& account)
{
    if (!_host.CanReconnectToMeta())
    {
        LogError("Social service link failed because, user selected other account, butclient's facade isn't of "
                 "MetaFacade type, so client can't switch account.");
        return Fail();
    }

    SocialLoginInfo::Instance()->SwitchToAnotherAccount(GetSocialToSocialGuid(account));
    _host.UntoldLoot.clear();
    _host.ReconnectToMeta();
}

void SocialLoginModel::Release()
{
    ASocialLinkModel::Release();
    if (_serviceLogin)
        _serviceLogin->Dispose();
}

void SocialLoginModelFinishIntent::TryToFinishIntent()
{
    if (!MayAct())
        return;

    const auto intent = SocialLinkIntent::Instance();
    if (!intent->SelectedAccount.empty())
        Publish(SocialLinkResolveConflictRequestMessage{intent->Social, intent->SelectedAccount});
    else if (const auto socialGuid = Guid::TryParse(intent->SocialGuid))
        Publish(SocialLinkRequestMessage{intent->Social, *socialGuid, intent->Token});
    else
        Fail();
}

void SocialLoginModelFinishIntent::OnOtherAccountKept(const AccountProgressInfo& account)
{
    SocialLoginInfo::Instance()->SwitchToAnotherAccount(GetSocialToSocialGuid(account));
    OnLinkFinished.Raise();
}

}
