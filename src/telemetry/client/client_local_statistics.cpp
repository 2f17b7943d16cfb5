/*
 * Keeps the device's battle and rating history in memory and writes the whole record back after a
 * change. The setters here store the current UTC time as Unix seconds, and the getters turn it
 * back into a date through one range check. GetRateUsFacts joins this record with the screen names
 * and the rare item flag, which live in memory only.
 */
#include "telemetry/client/client_local_statistics.h"

#include "config/meta/screen_names.h"
#include "engine/describe/type_builder.h"

namespace App::Statistics::Client
{

using Lib::Engine::DateTime;

// A stored number is checked before it becomes a date: -5, or a second past the latest date, gives
// 0, while 0 and the latest second itself pass unchanged.
DateTime FromStoredSeconds(std::int64_t seconds)
{
    return DateTime::FromUnixSeconds(
        seconds >= 0 && seconds <= DateTime::Max().WithKind(Lib::Engine::TimeKind::Utc).ToUnixSeconds() ? seconds : 0);
}

DateTime ClientLocalStatistics::LastTimeBattleFinished() const
{
    return FromStoredSeconds(_localStatistics.LastTimeBattleFinished);
}

DateTime ClientLocalStatistics::LastTimeRateUsWindowShowed() const
{
    return FromStoredSeconds(_localStatistics.LastTimeRateUsWindowShowed);
}

void ClientLocalStatistics::SetLastBattleResultPlace(std::uint32_t place)
{
    ++_localStatistics.PlayedBattlesCount;
    _localStatistics.LastBattleResultPlace = place;
    _localStatistics.LastTimeBattleFinished = DateTime::UtcNow().ToUnixSeconds();
    Save();
}

void ClientLocalStatistics::SetOpenedScreen(std::string_view screenName)
{
    // The old last name becomes the previous one in the same step: after A and then B, previous is
    // A and last is B.
    _previousScreenName = std::exchange(_lastScreenName, std::string(screenName));

    // no other screen changes what is stored, and saving waits for the disk
    if (_lastScreenName != ScreenNames::Meta::RATE_US)
        return;
    _localStatistics.LastTimeRateUsWindowShowed = DateTime::UtcNow().ToUnixSeconds();
    ++_localStatistics.RateUsWindowShownCount;
    Save();
}

ClientLocalStatistics::Facts ClientLocalStatistics::GetRateUsFacts() const
{
    return {
        .TimesShown = static_cast<std::int32_t>(RateUsWindowShownCount()),
        .LastShownAt = LastTimeRateUsWindowShowed().ToUnixSeconds(),
        .LastRating = AppRating(),
        .BattlesPlayed = static_cast<std::int32_t>(PlayedBattlesCount()),
        .LastPlace = static_cast<std::int32_t>(LastBattleResultPlace()),
        .LastBattleFinishedAt = LastTimeBattleFinished().ToUnixSeconds(),
        .PreviousScreen = _previousScreenName,
        .LastScreen = _lastScreenName,
        .HadRareItem = _gotRarity,
    };
}

void ClientLocalStatistics::LocalStatisticsToSave::Describe(Lib::Engine::TypeBuilder<LocalStatisticsToSave>& type)
{
    type.Define({
        FIELD(PlayedBattlesCount),
        FIELD(LastBattleResultPlace),
        FIELD(LastTimeBattleFinished),
        FIELD(LastTimeRateUsWindowShowed),
        FIELD(RateUsWindowShownCount),
        FIELD(AppRating),
        FIELD(IsInstalled),
        FIELD(IsRegistered),
        FIELD(HasScheduledFirstLaunchNotifications),
    });
}

}
