#pragma once

#include "engine/base/ordered_map.h"
#include "engine/scene/scene_behaviour.h"
#include "meta/ads/ads_manager.h"

#include <deque>
#include <optional>

namespace Mechanic::Ads::Client
{

// Keeps an ad loaded for each unit that a tile has registered, and shows those that are asked for one by one. It hears
// only while it is on, so it stands before the tiles.
class RewardedAdUnitPresenter final : public Lib::Engine::SceneBehaviour
{
public:
    static void Describe(Lib::Engine::TypeBuilder<RewardedAdUnitPresenter>& type);

private:
    enum class AdUnitState
    {
        NotReady,
        Loading,
        Ready,
    };

    struct AdUnit
    {
        AdUnitState State{};
        int RetryAttempts = 0; // failed loads since the last success
    };

    void OnEnabled() override;
    void OnDisabled() override { _unsubscriber.UnsubscribeAll(); }
    void OnDestroyed() override { _retries.StopFibers(); }
    void OnUpdate() override;

    void RegisterAdUnit(const AppLovinRegisterAdUnitMessage& message);
    void OnPlacementShowRequested(const AppLovinEnqueueAdPlacementToShow& wish) { _impressionQueue.push_back(wish); }
    void OnApplovinMessageReceived(const AppLovinRewardedAdEvent& event);
    void Load(const std::string& adUnitId);
    Lib::Engine::Fiber RetryLoad(std::string adUnitId);

    float _maxAdLoadingTime = 5; // seconds after which a wish is dropped without a word

    Lib::Engine::Map<std::string, AdUnit> _adUnits;
    std::deque<AppLovinEnqueueAdPlacementToShow> _impressionQueue;
    std::optional<double> _waitingSince; // the first of the queue, for its ad
    Lib::Basis::Unsubscriber _unsubscriber;
    Lib::Engine::OwnFibers _retries; // go on while it is off
};

}
