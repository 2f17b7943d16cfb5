#pragma once

#include "core/bus/unsubscriber.h"
#include "engine/device/rewarded_ads.h"
#include "engine/loop/own_fibers.h"
#include "engine/loop/streams/subject.h"
#include "meta/ads/ads_messages.h"
#include "net/meta/login/authorization_token_holder.h"

namespace Mechanic::Ads::Client
{

using AppLovinRewardedAdEvent = Lib::Engine::RewardedAdReport;

// The only code that talks to the phone's ad service. It outlives many sets of meta services. Wishes that come before
// the service is set up wait for it.
class AppLovinAdsManager final : public Lib::Engine::Disposable, public Lib::Engine::Receiver
{
public:
    // The one made last; none once that is disposed.
    static AppLovinAdsManager* Current();

    explicit AppLovinAdsManager(std::shared_ptr<Lib::Net::Http::AuthorizationTokenHolder> tokenHolder);

    const Lib::Engine::Stream<AppLovinRewardedAdEvent>& RewardedAdEvents() const { return _rewardedAdEvents; }

    // Sets the service up as soon as the player is logged in. Only the first call counts.
    void Init();
    void Dispose() override;

private:
    enum class InitState
    {
        Pending,
        InProgress,
        Initialized,
    };

    void OnAuthorized();
    void SubscribeToEvents();
    void OnReport(const AppLovinRewardedAdEvent& event);
    void LoadRewardedAd(const AppLovinLoadRewardedAdMessage& message);
    void ShowRewardedAd(const AppLovinShowRewardedAdMessage& message);
    Lib::Engine::Fiber WhenInitialized(std::function<void()> act);

    const std::shared_ptr<Lib::Net::Http::AuthorizationTokenHolder> _tokenHolder;
    const std::shared_ptr<Lib::Engine::IRewardedAds> _ads = Lib::Engine::IRewardedAds::Current();
    const Lib::Engine::Subject<AppLovinRewardedAdEvent> _rewardedAdEvents;
    InitState _sdkInitState = InitState::Pending;
    Lib::Basis::Unsubscriber _unsubscriber;
    Lib::Engine::OwnFibers _wishes;
};

}
