#pragma once

#include "config/meta/notification_config.h"
#include "config/meta/notification_group.h"
#include "engine/base/event_list.h"

#include <array>
#include <optional>

namespace App::Notifications
{

// Keeps the reminders that the device shows while the player is away. All times are local.
class INotificationManager
{
public:
    // the last moment to plan one
    Lib::Engine::EventList<> BeforeOutOfFocus;

    virtual ~INotificationManager() = default;

    virtual void RemoveByGroup(NotificationGroupEnum group) = 0;
    virtual void Schedule(NotificationGroupEnum group, const std::string& text, Lib::Engine::DateTime time) = 0;

    // whether the device permits them
    virtual bool NotificationEnabled() const = 0;
};

using NotificationGroup = Mechanic::Battle::Impl::Shared::Configs::NotificationConfig::NotificationGroup;

// Those of the config take the place of all that the group has. Without a time it has none.
void RescheduleGroup(INotificationManager& manager, NotificationGroupEnum group, const NotificationGroup& groupConfig,
                     std::optional<Lib::Engine::DateTime> referenceTime);

constexpr std::array<NotificationGroupEnum, 5> GetAllMicroLeagueNotifications()
{
    using enum NotificationGroupEnum;
    return {MicroLeagueSeasonEnd, MicroLeagueLostTop1, MicroLeagueLostTop3, MicroLeagueWon, MicroLeagueBattleMore};
}

}
