/*
 * Checks whether a rating is due, and if so waits briefly, records the opening with its trigger
 * and calls openRoute.
 */
#include "meta/rate_us/rate_us_prompt.h"

#include "config/game_config/game_config_provider.h"
#include "config/meta/rate_us_config.h"
#include "engine/loop/waits.h"
#include "telemetry/client/client_statistics_emitter_facade.h"

namespace Mechanic::RateUs
{

using namespace Battle::Impl::Shared::Configs;

Lib::Engine::Task<> ShowRateUsViewIfNeededAsync(App::Statistics::Client::ClientStatisticsEmitterFacade& statistics,
                                                App::Client::Shared::ABTesting::FeatureSwitcher features,
                                                std::function<void()> openRoute)
{
    // also without the feature: the question forgets the rare item of the last loot box
    auto& config = *GameConfigProvider::Instance().GetGameConfig().RateUsConfig;
    const auto trigger = config.IsConditionSucceed(statistics.LocalStatistics);
    if (trigger == RateUsTriggerStates::None || !features.RateUsEnabled())
        co_return;

    // The features and openRoute are taken by value and live on in the coroutine across this wait,
    // but the statistics are only referenced and must still exist when it resumes.
    co_await Lib::Engine::Seconds(0.3);
    statistics.RateUsOpen(trigger);
    openRoute();
}

}
