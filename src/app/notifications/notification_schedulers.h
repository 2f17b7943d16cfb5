#pragma once

#include "app/notifications/notification_data.h"
#include "config/meta/notification_config.h"
#include "engine/base/event_list.h"
#include "engine/base/receiver.h"

namespace Lib::Engine
{
class ILocalNotifications;
}

namespace App::Notifications
{

class IMobileNotificationCenter
{
public:
    virtual ~IMobileNotificationCenter() = default;

    virtual bool NotificationPermitted() = 0;
};

// Hands reminders to the device, and takes them back.
template <class TData>
class IMobileNotificationScheduler
{
public:
    using Id = typename TData::IdType;

    // one has come due while the game runs
    Lib::Engine::EventList<Id> OnNotificationReceived;

    virtual ~IMobileNotificationScheduler() = default;

    virtual Id ScheduleNotification(const TData& data) = 0;
    virtual void CancelNotification(const TData& data) = 0;
    virtual void CancelAllNotifications() = 0;

    // of the one by which the player opened the game
    virtual std::optional<Id> GetRespondedNotificationId() = 0;
};

class AndroidNotificationScheduler final : public IMobileNotificationCenter,
                                           public IMobileNotificationScheduler<AndroidNotificationData>,
                                           public Lib::Engine::Receiver
{
public:
    using ChannelSettings = Mechanic::Battle::Impl::Shared::Configs::AndroidChannelSettings;

    static constexpr const char* CHANNEL_ID = "zarvik_battle_zezavi_default";
    static constexpr const char* SMALL_ICON_ID = "zarvik_logo";

    AndroidNotificationScheduler(std::shared_ptr<Lib::Engine::ILocalNotifications> device, ChannelSettings settings);
    ~AndroidNotificationScheduler() override { _listening.Dispose(); }

    bool NotificationPermitted() override;

    std::int32_t ScheduleNotification(const AndroidNotificationData& data) override;
    void CancelNotification(const AndroidNotificationData& data) override;
    void CancelAllNotifications() override;

    // 0 for none
    std::optional<std::int32_t> GetRespondedNotificationId() override;

private:
    void VerifyChannel();
    void OnReceived(std::int32_t id) { OnNotificationReceived.Raise(id); }

    const std::shared_ptr<Lib::Engine::ILocalNotifications> _device;
    const ChannelSettings _defaultChannelSettings;
    bool _channelRegistered = false;
    Lib::Engine::Subscription _listening;
};

// For a device without notifications.

class DummyMobileNotificationCenter final : public IMobileNotificationCenter
{
public:
    bool NotificationPermitted() override { return false; }
};

class DummyNotificationScheduler final : public IMobileNotificationScheduler<DummyNotificationData>
{
public:
    bool ScheduleNotification(const DummyNotificationData&) override { return true; }
    void CancelNotification(const DummyNotificationData&) override {}
    void CancelAllNotifications() override {}
    std::optional<bool> GetRespondedNotificationId() override { return {}; }
};

struct MobileNotificationCenterProvider
{
    // The one of the process. Made before the preload has ended, it has the default settings of a channel.
    static const std::shared_ptr<IMobileNotificationCenter>& Instance();

    // a start-up hook: forgets it
    static void StaticInit();
};

}
