#pragma once

#include "app/notifications/notification_queue.h"
#include "engine/scene/scene_behaviour.h"
#include "meta/notifications/i_notification_manager.h"

namespace App::Notifications
{

// Hands the queue's reminders to the device when the game loses the focus, and takes them back when it gets it.
class NotificationManager final : public Lib::Engine::SceneBehaviour, public INotificationManager
{
public:
    static constexpr const char* TITLE = "Zarvik";

    void RemoveByGroup(NotificationGroupEnum group) override { Queue().RemoveByGroup(group); }
    void Schedule(NotificationGroupEnum group, const std::string& text, Lib::Engine::DateTime time) override;
    bool NotificationEnabled() const override;

    void ScheduleFirstRunNotifications();

    static void Describe(Lib::Engine::TypeBuilder<NotificationManager>& type);

private:
    void OnStarted() override { OnFocusGained(); }
    void OnFocusChanged(bool hasFocus) override { hasFocus ? OnFocusGained() : OnFocusLost(); }
    void OnDestroyed() override { _queue = nullptr; }

    void OnFocusGained();
    void OnFocusLost();
    IMobileNotificationQueue& Queue();

    std::unique_ptr<IMobileNotificationQueue> _queue;
};

// Tells telemetry when the player has allowed or forbidden notifications since the last start.
class NotificationStateChecker
{
public:
    enum class SavedState : std::int32_t
    {
        None = -1,
        Disabled = 0,
        Enabled = 1,
    };

    static SavedState FromBool(bool enabled) { return enabled ? SavedState::Enabled : SavedState::Disabled; }

    void Check(const INotificationManager& manager) const;
};

}
