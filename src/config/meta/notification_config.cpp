/*
 * Turns a reference time into the time of a notification and looks up its text. The kinds of
 * notification differ in CalculateTime: one returns the reference itself, one adds an interval,
 * and one goes to a set time of day. They share the text lookup of ANotification and are collected
 * in groups, which AllGroups lists across the settings for the first run, battle pass and
 * micro-leagues.
 */
#include "config/meta/notification_config.h"

#include "config/ab/ab_config.h"
#include "engine/describe/type_builder.h"
#include "engine_support/localization/localization_manager.h"

namespace Mechanic::Battle::Impl::Shared::Configs
{

using Lib::Engine::DateTime;
using Lib::Engine::TimeSpan;
using Lib::Engine::TypeBuilder;

std::string NotificationConfig::ANotification::GetText() const
{
    return Lib::Localization::LocalizationManager::Instance().LocalizeKey(TextKey, FallbackText, true);
}

DateTime NotificationConfig::NoOffsetNotification::CalculateTime(DateTime referenceTime) const { return referenceTime; }

DateTime NotificationConfig::TimeIntervalNotification::CalculateTime(DateTime referenceTime) const
{
    // Counts from the exact reference: 22:30 with 3 hours and 15 minutes gives 01:45 on the next
    // day.
    return referenceTime + TimeSpan(AddHours, AddMinutes, 0);
}

DateTime NotificationConfig::SpecificHourNotification::CalculateTime(DateTime referenceTime) const
{
    // The days are added first, then Date() drops the time of day, so the reference's own hour has
    // no effect. From 22:30 with AddDays 1 and Hour 9 it becomes 9:00 on the next day; with
    // AddDays 0 it is 9:00 on the same day, which is before the reference.
    return (referenceTime + TimeSpan::FromDays(AddDays)).Date() + TimeSpan(Hour, Minute, 0);
}

std::vector<const NotificationConfig::NotificationGroup*> NotificationConfig::AllGroups() const
{
    // The pointers lead into this config and mustn't outlive it. A group that is added to the
    // settings must be added here too, or callers of this method won't see it.
    return {&FirstRunGroup,
            &BattlePass.SeasonEndGroup,
            &BattlePass.UnclaimedTasksGroup,
            &BattlePass.UnclaimedRewardsGroup,
            &BattlePass.TasksUpdatedGroup,
            &MicroLeagues.SeasonEndGroup,
            &MicroLeagues.LostTop1,
            &MicroLeagues.LostTop3,
            &MicroLeagues.Won,
            &MicroLeagues.BattleMore};
}

void INotification::Describe(TypeBuilder<INotification>& type) { type.Define({}); }

void AndroidChannelSettings::Describe(TypeBuilder<AndroidChannelSettings>& type)
{
    type.Define({FIELD(Name), FIELD(Description), FIELD(HighImportance), FIELD(CanBypassDnd)});
}

void NotificationConfig::ANotification::Describe(TypeBuilder<ANotification>& type)
{
    type.Define<INotification>({FIELD(FallbackText), FIELD(TextKey)});
}

void NotificationConfig::NoOffsetNotification::Describe(TypeBuilder<NoOffsetNotification>& type)
{
    // Adds no fields, since the reference time is used as it is.
    type.Define<ANotification>({});
}

void NotificationConfig::TimeIntervalNotification::Describe(TypeBuilder<TimeIntervalNotification>& type)
{
    type.Define<ANotification>({FIELD(AddHours), FIELD(AddMinutes)});
}

void NotificationConfig::SpecificHourNotification::Describe(TypeBuilder<SpecificHourNotification>& type)
{
    type.Define<ANotification>({FIELD(AddDays), FIELD(Hour), FIELD(Minute)});
}

void NotificationConfig::NotificationGroup::Describe(TypeBuilder<NotificationGroup>& type)
{
    type.Define({FIELD(Notifications, .Json = "_notifications")});
}

void NotificationConfig::BattlePassNotificationSettings::Describe(TypeBuilder<BattlePassNotificationSettings>& type)
{
    type.Define(
        {FIELD(SeasonEndGroup), FIELD(UnclaimedTasksGroup), FIELD(UnclaimedRewardsGroup), FIELD(TasksUpdatedGroup)});
}

void NotificationConfig::MicroLeagueNotificationSettings::Describe(TypeBuilder<MicroLeagueNotificationSettings>& type)
{
    type.Define({FIELD(SeasonEndGroup), FIELD(LostTop1), FIELD(LostTop3), FIELD(Won), FIELD(BattleMore)});
}

void NotificationConfig::Describe(TypeBuilder<NotificationConfig>& type)
{
    // These four fields have underscored Json names, while the groups inside BattlePass and
    // MicroLeagues go without one.
    type.Define<Asset, IABConfig>({
        FIELD(FirstRunGroup, .Json = "_firstRunGroup"),
        FIELD(BattlePass, .Json = "_battlePass"),
        FIELD(MicroLeagues, .Json = "_microLeagues"),
        FIELD(AndroidDefaultChannelSettings, .Json = "_androidDefaultChannelSettings"),
    });
}

}
