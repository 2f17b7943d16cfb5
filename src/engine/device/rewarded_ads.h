#pragma once

#include "engine/base/event_list.h"

#include <cstdint>
#include <memory>
#include <string>

namespace Lib::Engine
{

// What the ad service says of an ad unit. The details are its own, and only passed on.
struct RewardedAdReport
{
    enum class Kind
    {
        Loaded,
        LoadFailed,
        Displayed,
        Clicked,
        RevenuePaid,
        Hidden,
        DisplayFailed,
        Rewarded,
    };

    struct AdReward
    {
        std::string Label;
        std::int32_t Amount = 0;
    };

    Kind What{};
    std::string AdUnitId;
    std::string AdInfo{};
    std::string ErrorInfo{};
    AdReward Reward{};
};

// The phone's service for videos that earn a reward. It reports on the main thread, never inside the call that causes
// it.
class IRewardedAds
{
public:
    // Until a port sets its own, that of a device without ads: none ever loads.
    static std::shared_ptr<IRewardedAds>& Current();

    EventList<> Initialized;
    EventList<const RewardedAdReport&> Reported;

    virtual ~IRewardedAds() = default;

    virtual bool IsInitialized() const = 0;
    virtual void Initialize(const std::string& key) = 0;
    // The service names this user when it tells the game's server of a watched ad. He may change at any time.
    virtual void SetUser(const std::string& userId) = 0;
    virtual void Load(const std::string& adUnitId) = 0;
    virtual bool IsReady(const std::string& adUnitId) const = 0;
    virtual void Show(const std::string& adUnitId, const std::string& placement) = 0;
};

}
