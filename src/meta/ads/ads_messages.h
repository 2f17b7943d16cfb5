#pragma once

#include <string>

namespace Mechanic::Ads::Client
{

// From the tiles of the store to the presenter.

struct AppLovinRegisterAdUnitMessage
{
    std::string AdUnitId;
};

struct AppLovinEnqueueAdPlacementToShow
{
    std::string AdUnitId;
    std::string Placement;
};

// From the presenter to the manager.

struct AppLovinLoadRewardedAdMessage
{
    std::string AdUnitId;
};

struct AppLovinShowRewardedAdMessage
{
    std::string AdUnitId;
    std::string Placement;
};

// From the screens to the meta service.

struct OpenAdsMegaCrateMessage
{};

}
