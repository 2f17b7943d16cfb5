#pragma once

#include "engine/base/date_time.h"
#include "engine/base/event_list.h"

#include <cstdint>
#include <memory>
#include <optional>
#include <string>

namespace Lib::Engine
{

// Under which the system lists notifications, and lets the player switch them off.
struct NotificationChannel
{
    enum class Importance : std::int32_t
    {
        Default = 3,
        High = 4,
    };

    std::string Id;
    std::string Name;
    std::string Description;
    Importance Level = Importance::Default;
    bool CanBypassDnd = false;
    bool ShowsBadge = false;
    bool HasLights = false;
    bool Vibrates = false;
    bool IsPublicOnLockScreen = true;
};

struct LocalNotification
{
    std::string Title;
    std::string Text;
    DateTime FireTime; // local
    std::string SmallIcon;
    std::string Group;
    std::string ChannelId;
};

enum class LocalNotificationStatus : std::int32_t
{
    Unknown = 0,
    Scheduled = 1,
    Delivered = 2,
};

// The phone's service that shows a text at a given time, also while the game is closed.
class ILocalNotifications
{
public:
    // none on Linux
    static std::shared_ptr<ILocalNotifications>& Current();

    // One has come due while the game runs. On the main thread.
    EventList<std::int32_t> Received;

    virtual ~ILocalNotifications() = default;

    virtual void RegisterChannel(const NotificationChannel& channel) = 0;
    virtual bool AreEnabled() const = 0;
    virtual bool IsChannelEnabled(const std::string& channelId) const = 0;

    // gives its id, which is never 0
    virtual std::int32_t Post(const LocalNotification& notification) = 0;
    virtual LocalNotificationStatus StatusOf(std::int32_t id) const = 0;
    virtual void Cancel(std::int32_t id) = 0;
    virtual void CancelAll() = 0;

    // the one by which the player last opened the game
    virtual std::optional<std::int32_t> OpenedFrom() const = 0;
};

}
