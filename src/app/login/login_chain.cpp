#include "app/login/login_chain.h"

#include "app/client/client_app.h"
#include "app/login/registration_refused_message.h"
#include "app/meta/client_meta_host.h"
#include "config/app_settings/player_settings.h"
#include "core/bus/message_pub_sub.h"
#include "meta/ads/ads_manager.h"
#include "meta/analytics_events.h"
#include "meta/matching/best_server_region_detector.h"
#include "net/meta/channels/channel_client_provider.h"
#include "net/meta/login/token_data.h"
#include "telemetry/client/client_statistics_emitter_facade.h"
#include "ui/modals/loading_screen_view.h"

namespace App::Client
{

using namespace Lib::Engine;
using namespace Lib::Net::Http;
using namespace Mechanic::SocialLogin;
using Action = Lib::Basis::DebugEvent::ActionType;
using UI::ModalWindows::LoadingScreenView;

static void SendDebugEvent(Action action) { ClientApp::Instance().ClientStatistics().SendDebugEvent(action, {}, true); }

static void ShowOldVersion() { LoadingScreenView::SetOldVersionState(LoadingScreenView::OldVersionStates::OldVersion); }

LoginChain::LoginChain(Api::Protocol::Http::MetaClientFactory& factory, const std::string& address, std::uint32_t port,
                       Guid playerGuid)
    : _playerGuid(playerGuid),
      _tokenHolder(std::make_shared<AuthorizationTokenHolder>()),
      _connection{factory.CreateMetaClient(address, port, _tokenHolder),
                  std::make_shared<Lib::Net::Channel::ChannelClientProvider>(_tokenHolder),
                  std::make_shared<Mechanic::Ads::Client::AppLovinAdsManager>(_tokenHolder)},
      _requests(*_connection.Client, Meta::ClientMetaHost::Instance()),
      _versionChecker(_connection.Client)
{
    // Only a link that was left unfinished needs the last run's token. The menus would ask for everything with it, and
    // hold up the login.
    if (Storage::SocialLinkIntent::Instance()->Social == Model::SocialService::None)
        TokenData::Clear();

    _versionChecker.OnVersionConfirmed.Add({this, &LoginChain::OnVersionConfirmed});
    _versionChecker.OnOldVersionDetected.Add(&ShowOldVersion);
    _versionChecker.Init();
}

void LoginChain::Dispose()
{
    StopReceiving();
    _versionChecker.OnOldVersionDetected.RemoveAll();
    _versionChecker.Dispose();
    if (_finishIntentModel)
        _finishIntentModel->Dispose();
    if (_socialLoginHandler)
        _socialLoginHandler->Dispose();
    _requests.Dispose();
    _connection.Client->Dispose();
    _connection.Ads->Dispose();
    _connection.Channels->Dispose();
    _regionSubscription.UnsubscribeAll();
}

void LoginChain::OnVersionConfirmed()
{
    LoadingScreenView::SetOldVersionState(LoadingScreenView::OldVersionStates::Success);
    if (!_socialLoginHandler)
        _socialLoginHandler.emplace(_requests);
    if (ResumeSocialLink())
        return;

    TokenData::Clear();
    if (const auto links = Storage::SocialLoginInfo::Instance(); links->IsLinked())
        _playerGuid = links->GetSocialGuid();

    _awaitsRegion = true;
    const Delegate<void(const std::optional<std::string>&)> next(this, &LoginChain::OnRegionFound);
    _regionSubscription.Add(
        Mechanic::Matching::Impl::Client::BestServerRegionDetector::Instance().BestRegion().Subscribe(next));
}

// It needs the token of the last run, which the login replaces.
bool LoginChain::ResumeSocialLink()
{
    if (!_tokenHolder->IsTokenValid())
        Storage::SocialLinkIntent::Clear();
    if (_finishIntentModel || !Storage::SocialLinkIntent::BeginRetry())
        return false;

    auto& model = _finishIntentModel.emplace();
    model.OnLinkFailed.Add({this, &LoginChain::OnSocialLinkEnded});
    model.OnLinkFinished.Add({this, &LoginChain::OnSocialLinkEnded});
    model.TryToFinishIntent();
    return true;
}

void LoginChain::OnSocialLinkEnded()
{
    _finishIntentModel->OnLinkFailed.RemoveAll();
    _finishIntentModel->OnLinkFinished.RemoveAll();
    _finishIntentModel->Dispose();
    OnVersionConfirmed();
}

void LoginChain::OnRegionFound(const std::optional<std::string>& region)
{
    _awaitsRegion = false;
    auto& handler = _authorizationHandler.emplace(_playerGuid, _connection.Client, _tokenHolder, region);
    handler.OnRegistrationStarted.Add({this, &LoginChain::OnRegistrationStarted});
    handler.OnRegistrationCompleted.Add({this, &LoginChain::PassOnCompleted});
    handler.OnRegistrationContinue.Add({this, &LoginChain::PassOnContinue});
    handler.OnRegistrationRefused.Add(
        [](bool isUnclear) { Lib::Basis::MessagePubSub::Instance().Publish<RegistrationRefusedMessage>({isUnclear}); });
    SendDebugEvent(Action::SentPreRegistrationRequest);
    handler.Initialize();
    OnRegionKnown.Raise();
}

void LoginChain::OnRegistrationStarted()
{
    SendDebugEvent(Action::ReceivedPreRegistrationResponse);

    auto& device = ClientApp::Instance().ClientStatistics().LocalStatistics;
    if (device.IsRegistered())
        return;
    Lib::Basis::MessagePubSub::Instance().Publish<Meta::Analytics::Events::RegistrationCompleted>(
        {_playerGuid.ToString()});
    SendDebugEvent(Action::SentAdjustRegistration);
    device.SetIsRegistered(true);
}

void LoginChain::FinishRegistration(const Settings::RegisterPlayerData& player)
{
    if (_authorizationHandler)
        _authorizationHandler->FinishRegister(player.Name, player.PlayerType, player.StartClass);
}

}
