#pragma once

#include "config/meta/rate_us_config.h"
#include "engine/base/date_time.h"
#include "engine/describe/forward.h"
#include "engine_support/prefs/keystash_object_storage.h"

#include <cstdint>
#include <string>
#include <string_view>

namespace App::Statistics::Client
{

// What has happened on this device, for rules such as when to ask for a rating. Every change is saved at once.
class ClientLocalStatistics final : public Mechanic::Battle::Impl::Shared::Configs::IRateUsStatistics
{
public:
    // times are Unix seconds
    struct LocalStatisticsToSave
    {
        std::uint32_t PlayedBattlesCount = 0;
        std::uint32_t LastBattleResultPlace = 0;
        std::int64_t LastTimeBattleFinished = 0;
        std::int64_t LastTimeRateUsWindowShowed = 0;
        std::uint32_t RateUsWindowShownCount = 0;
        std::int32_t AppRating = 0;
        bool IsInstalled = false;
        bool IsRegistered = false;
        bool HasScheduledFirstLaunchNotifications = false;

        static void Describe(Lib::Engine::TypeBuilder<LocalStatisticsToSave>& type);
    };

    void Load() { _localStatistics = _store.Load(); }
    void Save() const { _store.Save(_localStatistics); }
    void Clear() { Change(_localStatistics, {}); }

    std::uint32_t PlayedBattlesCount() const { return _localStatistics.PlayedBattlesCount; }
    std::uint32_t LastBattleResultPlace() const { return _localStatistics.LastBattleResultPlace; }
    Lib::Engine::DateTime LastTimeBattleFinished() const;
    // counts a battle
    void SetLastBattleResultPlace(std::uint32_t place);

    std::uint32_t RateUsWindowShownCount() const { return _localStatistics.RateUsWindowShownCount; }
    Lib::Engine::DateTime LastTimeRateUsWindowShowed() const;

    // 0 also when the window was closed without one
    std::int32_t AppRating() const { return _localStatistics.AppRating; }
    void SetAppRating(std::int32_t rating) { Change(_localStatistics.AppRating, rating); }

    // whether these were reported or done
    bool IsInstalled() const { return _localStatistics.IsInstalled; }
    void SetIsInstalled(bool value) { Change(_localStatistics.IsInstalled, value); }
    bool IsRegistered() const { return _localStatistics.IsRegistered; }
    void SetIsRegistered(bool value) { Change(_localStatistics.IsRegistered, value); }
    bool HasScheduledFirstLaunchNotifications() const { return _localStatistics.HasScheduledFirstLaunchNotifications; }
    void SetHasScheduledFirstLaunchNotifications(bool value)
    {
        Change(_localStatistics.HasScheduledFirstLaunchNotifications, value);
    }

    // The names last for this run only. The rating window's showings are counted.
    void SetOpenedScreen(std::string_view screenName);
    const std::string& PreviousScreenName() const { return _previousScreenName; }
    bool IsLastScreenEmpty() const { return _lastScreenName == BEFORE_MAIN; }

    // a rare item, in this run
    bool GotRarity() const { return _gotRarity; }
    void GotRarityItem(bool gotRarity) { _gotRarity = gotRarity; }

    // IRateUsStatistics
    Facts GetRateUsFacts() const override;
    void ForgetRareItem() override { _gotRarity = false; }

private:
    template <class T>
    void Change(T& stored, T value)
    {
        stored = value;
        Save();
    }

    Lib::Engine::Prefs::KeystashObjectStorage<LocalStatisticsToSave> _store{"ClientStatistics#Local"};
    LocalStatisticsToSave _localStatistics;
    bool _gotRarity = false;
    std::string _previousScreenName{BEFORE_MAIN};
    std::string _lastScreenName{BEFORE_MAIN};
};

// The moment of Unix seconds that were stored; of those that are no date, the start of 1970.
Lib::Engine::DateTime FromStoredSeconds(std::int64_t seconds);

}
