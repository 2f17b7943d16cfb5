/*
 * Models reminders as data: each gives its text and, from a reference time, the moment it is due.
 * The concrete kinds inherit their text fields from one abstract base and differ in the offset
 * fields that their CalculateTime can draw on. Groups hold them through pointers to the interface,
 * so one list can mix the kinds. The config keeps its groups by feature, beside the settings of
 * the Android channel.
 */
#pragma once

#include "engine/assets/asset.h"
#include "engine/base/date_time.h"

#include <cstdint>
#include <memory>
#include <string>
#include <vector>

namespace Mechanic::Battle::Impl::Shared::Configs
{

class INotification
{
public:
    virtual ~INotification() = default;

    virtual std::string GetText() const = 0;
    // when it is due; the reference is the time of what it is about
    virtual Lib::Engine::DateTime CalculateTime(Lib::Engine::DateTime referenceTime) const = 0;

    static void Describe(Lib::Engine::TypeBuilder<INotification>& type);
};

// How the device lists the game's notifications.
struct AndroidChannelSettings
{
    std::string Name = "Default Channel";
    std::string Description = "Generic notifications";
    bool HighImportance = false;
    bool CanBypassDnd = false; // shown although the player doesn't want to be disturbed

    static void Describe(Lib::Engine::TypeBuilder<AndroidChannelSettings>& type);
};

// What the device reminds its player of.
class NotificationConfig : public Lib::Engine::Asset
{
public:
    // Stays abstract, because it overrides GetText but leaves CalculateTime open. A new kind
    // derives from it, gets both text fields and supplies only its timing.
    struct ANotification : INotification
    {
        std::string FallbackText; // where the key has no translation
        std::string TextKey;

        std::string GetText() const override;

        static void Describe(Lib::Engine::TypeBuilder<ANotification>& type);
    };

    // Has no offset fields, so there is nothing to set beyond the text.
    struct NoOffsetNotification final : ANotification
    {
        Lib::Engine::DateTime CalculateTime(Lib::Engine::DateTime referenceTime) const override;

        static void Describe(Lib::Engine::TypeBuilder<NoOffsetNotification>& type);
    };

    // Hours and minutes are two parts of one offset; the defaults make it one hour. Both are
    // signed, so the type itself doesn't rule out a negative offset.
    struct TimeIntervalNotification final : ANotification
    {
        std::int32_t AddHours = 1;
        std::int32_t AddMinutes = 0;

        Lib::Engine::DateTime CalculateTime(Lib::Engine::DateTime referenceTime) const override;

        static void Describe(Lib::Engine::TypeBuilder<TimeIntervalNotification>& type);
    };

    // at a time of day, so many calendar days later
    struct SpecificHourNotification final : ANotification
    {
        // The defaults together mean 12:00 on the next day, which is less than 24 hours ahead when
        // the reference falls in the afternoon.
        std::int32_t AddDays = 1;
        std::int32_t Hour = 12;
        std::int32_t Minute = 0;

        Lib::Engine::DateTime CalculateTime(Lib::Engine::DateTime referenceTime) const override;

        static void Describe(Lib::Engine::TypeBuilder<SpecificHourNotification>& type);
    };

    // All of them are scheduled and removed together.
    struct NotificationGroup
    {
        // Copying a group copies the pointers and not the notifications, so both copies then refer
        // to the same objects.
        std::vector<std::shared_ptr<INotification>> Notifications;

        static void Describe(Lib::Engine::TypeBuilder<NotificationGroup>& type);
    };

    // The groups are held by value, so each exists even when nothing is configured for it; its
    // list is empty then.
    struct BattlePassNotificationSettings
    {
        NotificationGroup SeasonEndGroup;
        NotificationGroup UnclaimedTasksGroup;
        NotificationGroup UnclaimedRewardsGroup;
        NotificationGroup TasksUpdatedGroup;

        static void Describe(Lib::Engine::TypeBuilder<BattlePassNotificationSettings>& type);
    };

    struct MicroLeagueNotificationSettings
    {
        NotificationGroup SeasonEndGroup;
        NotificationGroup LostTop1;
        NotificationGroup LostTop3;
        NotificationGroup Won;
        NotificationGroup BattleMore;

        static void Describe(Lib::Engine::TypeBuilder<MicroLeagueNotificationSettings>& type);
    };

    NotificationGroup FirstRunGroup;
    BattlePassNotificationSettings BattlePass;
    MicroLeagueNotificationSettings MicroLeagues;
    AndroidChannelSettings AndroidDefaultChannelSettings;

    // The pointers carry no ownership and must not be deleted by the caller. The groups themselves
    // are members of the config and go away with it.
    std::vector<const NotificationGroup*> AllGroups() const;

    static void Describe(Lib::Engine::TypeBuilder<NotificationConfig>& type);
};

}
