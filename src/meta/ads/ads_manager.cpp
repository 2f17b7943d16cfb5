/*
 * Carries wishes for rewarded ads from the bus to the ad service, and its reports back into
 * _rewardedAdEvents. Init leads through authorization, naming the user, and the service's
 * initialization, to the state Initialized. Load and show messages each start a fiber in _wishes
 * that waits for that state, so those that come during initialization are carried out later.
 */
#include "meta/ads/ads_manager.h"

#include "config/app_settings/build_values.h"
#include "core/bus/message_pub_sub.h"

namespace Mechanic::Ads::Client
{

using namespace Lib::Engine;

// The manager made last. It is a handle and not a pointer, since nothing here clears it when that
// manager goes.
static ReceiverHandle Latest;

AppLovinAdsManager* AppLovinAdsManager::Current()
{
    // The downcast holds because only this class's constructor sets Latest.
    return static_cast<AppLovinAdsManager*>(const_cast<Receiver*>(Latest.Find()));
}

AppLovinAdsManager::AppLovinAdsManager(std::shared_ptr<Lib::Net::Http::AuthorizationTokenHolder> tokenHolder)
    : _tokenHolder(std::move(tokenHolder))
{
    Latest = Handle();
}

void AppLovinAdsManager::Init()
{
    if (_sdkInitState != InitState::Pending)
        return;

    _sdkInitState = InitState::InProgress;
    if (_tokenHolder->AuthorizedBefore)
        OnAuthorized();
    else
        AddTo(_tokenHolder->Authorized.Add({this, &AppLovinAdsManager::OnAuthorized}), _unsubscriber);
}

void AppLovinAdsManager::Dispose()
{
    // The fibers are stopped last: once no message gets through, none can start another.
    StopReceiving();
    _unsubscriber.UnsubscribeAll();
    _wishes.StopFibers();
}

void AppLovinAdsManager::OnAuthorized()
{
    // It has to run once only. A second run would subscribe to the bus again, and each message
    // would then be carried out twice.
    _tokenHolder->Authorized.Remove({this, &AppLovinAdsManager::OnAuthorized});

    // the service outlives a change of account
    _ads->SetUser(_tokenHolder->UserId().ToString());
    if (_ads->IsInitialized())
        SubscribeToEvents();
    else
    {
        // Subscribed before the call, so that the event is heard even if it is raised within
        // Initialize.
        AddTo(_ads->Initialized.Add({this, &AppLovinAdsManager::SubscribeToEvents}), _unsubscriber);
        _ads->Initialize(App::Settings::BuildValues::AdsKey);
    }

    auto& bus = Lib::Basis::MessagePubSub::Instance();
    AddTo(bus.Subscribe<AppLovinLoadRewardedAdMessage>({this, &AppLovinAdsManager::LoadRewardedAd}), _unsubscriber);
    AddTo(bus.Subscribe<AppLovinShowRewardedAdMessage>({this, &AppLovinAdsManager::ShowRewardedAd}), _unsubscriber);
}

void AppLovinAdsManager::SubscribeToEvents()
{
    _ads->Initialized.Remove({this, &AppLovinAdsManager::SubscribeToEvents});
    AddTo(_ads->Reported.Add({this, &AppLovinAdsManager::OnReport}), _unsubscriber);
    // This lets the waiting fibers go on, so it comes after the subscription: the reports on their
    // ads are then heard.
    _sdkInitState = InitState::Initialized;
}

void AppLovinAdsManager::OnReport(const AppLovinRewardedAdEvent& event)
{
    // the presenter asks too, but only while the store is open
    if (event.What == AppLovinRewardedAdEvent::Kind::Hidden)
        LoadRewardedAd({event.AdUnitId});
    _rewardedAdEvents.Push(event);
}

void AppLovinAdsManager::LoadRewardedAd(const AppLovinLoadRewardedAdMessage& message)
{
    StartFiber(_wishes, WhenInitialized([this, message] { _ads->Load(message.AdUnitId); }));
}

void AppLovinAdsManager::ShowRewardedAd(const AppLovinShowRewardedAdMessage& message)
{
    // The message is copied, as the fiber may go on long after the publisher's own is gone.
    // Readiness is asked after the wait; if no ad is ready then, the wish is dropped.
    const auto showIfReady = [this, message] {
        if (_ads->IsReady(message.AdUnitId))
            _ads->Show(message.AdUnitId, message.Placement);
    };
    StartFiber(_wishes, WhenInitialized(showIfReady));
}

// The function is taken by value, so that it lives in the fiber for as long as that waits.
Fiber AppLovinAdsManager::WhenInitialized(std::function<void()> act)
{
    co_await Until([&] { return _sdkInitState == InitState::Initialized; });
    act();
}

}
