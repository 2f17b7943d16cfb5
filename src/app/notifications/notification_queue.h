#pragma once

#include "app/notifications/notification_data.h"
#include "engine/base/disposable.h"
#include "engine/base/event_list.h"

#include <memory>

namespace App::Notifications
{

// The reminders that the game wants, kept across starts. They are pending on the device only between ScheduleAll and
// StopAll. Changes are stored at the end of their frame, and when the queue ends.
class IMobileNotificationQueue : public Lib::Engine::Disposable
{
public:
    // One has come due while the game runs, and leaves the queue.
    Lib::Engine::EventList<NotificationGroupEnum> NotificationReceived;

    virtual void Enqueue(NotificationGroupEnum group, std::string title, std::string text,
                         Lib::Engine::DateTime time) = 0;
    virtual void RemoveByGroup(NotificationGroupEnum group) = 0;

    // Those that are over a minute overdue are dropped.
    virtual void ScheduleAll() = 0;

    // also those of other queues; all stay queued
    virtual void StopAll() = 0;

    virtual void SaveDataIfDirty() = 0;

    // the one by which the player opened the game, or none
    virtual const ANotificationData* GetRespondedNotification() = 0;
};

struct NotificationQueueFactory
{
    static constexpr const char* KEYSTASH_NOTIFICATION_KEY = "MobileNotifications";

    // With what is stored; a text that can't be read is logged, and counts as empty.
    static std::unique_ptr<IMobileNotificationQueue> Create();
};

}
