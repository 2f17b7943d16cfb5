#include "meta/ads/rewarded_ad_unit_presenter.h"

#include "core/logging/debug_logger.h"
#include "engine/describe/type_builder.h"
#include "engine/loop/clock.h"
#include "meta/a_meta_service.h"

namespace Mechanic::Ads::Client
{

using namespace Lib::Engine;
using Logging::DebugLogger;
using Meta::Publish;

void RewardedAdUnitPresenter::Describe(TypeBuilder<RewardedAdUnitPresenter>& type)
{
    type.Define<SceneBehaviour>({FIELD(_maxAdLoadingTime)});
}

void RewardedAdUnitPresenter::OnEnabled()
{
    using Self = RewardedAdUnitPresenter;
    if (auto* manager = AppLovinAdsManager::Current())
    {
        manager->Init();
        _unsubscriber.Add(manager->RewardedAdEvents().Subscribe(
            Delegate<void(const AppLovinRewardedAdEvent&)>(this, &Self::OnApplovinMessageReceived)));
    }

    auto& bus = Lib::Basis::MessagePubSub::Instance();
    AddTo(bus.Subscribe<AppLovinRegisterAdUnitMessage>({this, &Self::RegisterAdUnit}), _unsubscriber);
    AddTo(bus.Subscribe<AppLovinEnqueueAdPlacementToShow>({this, &Self::OnPlacementShowRequested}), _unsubscriber);

    // how these loads ended may have been told while it was off
    for (auto& [adUnitId, unit] : _adUnits)
        if (unit.State == AdUnitState::Loading)
            Load(adUnitId);
}

void RewardedAdUnitPresenter::OnUpdate()
{
    if (_impressionQueue.empty())
        return;

    if (!_waitingSince)
        _waitingSince = Clock::Now();
    const bool isTooLate = Clock::Now() - *_waitingSince > _maxAdLoadingTime;
    auto* unit = _adUnits.Find(_impressionQueue.front().AdUnitId);
    if (!isTooLate && (!unit || unit->State != AdUnitState::Ready))
        return;

    const auto wish = std::move(_impressionQueue.front());
    _impressionQueue.pop_front();
    _waitingSince.reset();
    if (!isTooLate)
        Publish(AppLovinShowRewardedAdMessage{wish.AdUnitId, wish.Placement});
}

void RewardedAdUnitPresenter::RegisterAdUnit(const AppLovinRegisterAdUnitMessage& message)
{
    if (!_adUnits.Contains(message.AdUnitId))
        Load(message.AdUnitId);
}

void RewardedAdUnitPresenter::OnApplovinMessageReceived(const AppLovinRewardedAdEvent& event)
{
    constexpr std::string_view tag = "StoreRewardedAdUnitPlacementView";
    using enum AppLovinRewardedAdEvent::Kind;
    switch (event.What)
    {
    case Loaded:
        _adUnits.Set(event.AdUnitId, {AdUnitState::Ready, 0});
        break;
    case LoadFailed:
        DebugLogger::LogError(tag, "Error on load rewarded ad: " + event.AdUnitId);
        StartFiber(_retries, RetryLoad(event.AdUnitId));
        break;
    case DisplayFailed:
        DebugLogger::LogError(tag, "Failed to display rewarded ad: " + event.AdUnitId);
        [[fallthrough]];
    case Hidden:
        Load(event.AdUnitId);
        break;
    default:
        break;
    }
}

void RewardedAdUnitPresenter::Load(const std::string& adUnitId)
{
    _adUnits.GetOrAdd(adUnitId).State = AdUnitState::Loading;
    Publish(AppLovinLoadRewardedAdMessage{adUnitId});
}

// after 2, 4, 8, 16, 32, and then always 64 seconds
Fiber RewardedAdUnitPresenter::RetryLoad(std::string adUnitId)
{
    auto& unit = _adUnits.GetOrAdd(adUnitId);
    unit = {AdUnitState::NotReady, std::min(unit.RetryAttempts + 1, 6)};
    co_await Seconds(1 << unit.RetryAttempts);
    Load(adUnitId);
}

}
