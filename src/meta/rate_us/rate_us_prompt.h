#pragma once

#include "config/ab/feature_switcher.h"
#include "engine/loop/task.h"

#include <functional>

namespace App::Statistics::Client
{

class ClientStatisticsEmitterFacade;

}

namespace Mechanic::RateUs
{

// Asks the player for a rating when RateUsConfig says that it is due and his account has the feature. The statistics
// must outlive the task.
Lib::Engine::Task<> ShowRateUsViewIfNeededAsync(App::Statistics::Client::ClientStatisticsEmitterFacade& statistics,
                                                App::Client::Shared::ABTesting::FeatureSwitcher features,
                                                std::function<void()> openRoute);

}
