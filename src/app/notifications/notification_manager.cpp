/*
 * Queues reminders while the app is in use and hands them to the device when it loses focus. On
 * the way out, listeners of BeforeOutOfFocus can still add theirs; on the way back, a reminder the
 * player responded to is reported and the queue is stopped. The checker reports separately whether
 * notifications are permitted.
 */
#include "app/notifications/notification_manager.h"

#include "app/notifications/notification_schedulers.h"
#include "config/game_config/game_config.h"
#include "engine/describe/type_builder.h"
#include "engine/loop/guard.h"
#include "engine_support/device/device_helpers.h"
#include "engine_support/prefs/player_preference.h"
#include "meta/names.h"
#include "telemetry/client/client_statistics_emitter_facade.h"
#include "telemetry/client/client_statistics_initializer.h"

namespace App::Notifications
{

using namespace Lib::Engine;
using Statistics::Client::ClientStatisticsInitializer;

IMobileNotificationQueue& NotificationManager::Queue()
{
    // Made at the first use; later calls share the same queue.
    if (!_queue)
        _queue = NotificationQueueFactory::Create();
    return *_queue;
}

void NotificationManager::Schedule(NotificationGroupEnum group, const std::string& text, DateTime time)
{
    // Counts the reminder as created, not as shown. Without statistics it is still queued.
    if (auto* statistics = ClientStatisticsInitializer::FindFacade())
        statistics->MobileNotificationCreated(group);
    Queue().Enqueue(group, TITLE, text, time);
}

bool NotificationManager::NotificationEnabled() const
{
    return MobileNotificationCenterProvider::Instance()->NotificationPermitted();
}

void NotificationManager::ScheduleFirstRunNotifications()
{
    // One reading of the local clock serves the whole group.
    RescheduleGroup(*this, NotificationGroupEnum::FirstRun,
                    Mechanic::Meta::CurrentConfig().Notifications->FirstRunGroup, DateTime::Now());
}

void NotificationManager::OnFocusGained()
{
    auto* statistics = ClientStatisticsInitializer::FindFacade();
    // The response is read before StopAll touches the queue.
    if (auto* responded = Queue().GetRespondedNotification(); responded && statistics)
        statistics->MobileNotificationResponded(responded->Group);
    Queue().StopAll();
}

void NotificationManager::OnFocusLost()
{
    // one service's failure must not cost all reminders
    Guard(this, [&] { BeforeOutOfFocus.Raise(); });
    // Comes after the event, so that reminders added by its listeners are handed over too. Saving
    // comes last, to keep the ids the device gave them.
    Queue().ScheduleAll();
    Queue().SaveDataIfDirty();
}

void NotificationManager::Describe(TypeBuilder<NotificationManager>& type) { type.Define<SceneBehaviour>({}); }

void NotificationStateChecker::Check(const INotificationManager& manager) const
{
    // older systems don't tell it
    if (!AndroidHelpers::IsCurrentAndroidVersionOreoAndAbove())
        return;

    const Prefs::PlayerPreference<std::int32_t> lastSentState("Notification#LastSentState",
                                                              std::to_underlying(SavedState::None));
    const bool isEnabled = manager.NotificationEnabled();
    const auto state = std::to_underlying(FromBool(isEnabled));
    auto* statistics = ClientStatisticsInitializer::FindFacade();
    // Only a change is sent: after "enabled" was sent, further checks stay silent until the
    // permission is withdrawn. Without statistics nothing is stored either, so the next check
    // tries again.
    if (state == lastSentState.Value() || !statistics)
        return;

    statistics->PushPermissionStatus(isEnabled);
    lastSentState.SetValue(state);
}

}
