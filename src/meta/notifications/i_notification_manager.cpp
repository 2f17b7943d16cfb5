#include "meta/notifications/i_notification_manager.h"

#include "engine/base/checked.h"

namespace App::Notifications
{

void RescheduleGroup(INotificationManager& manager, NotificationGroupEnum group, const NotificationGroup& groupConfig,
                     std::optional<Lib::Engine::DateTime> referenceTime)
{
    manager.RemoveByGroup(group);
    if (!referenceTime)
        return;

    for (auto& entry : groupConfig.Notifications)
    {
        auto& notification = Lib::Engine::Deref(entry);
        manager.Schedule(group, notification.GetText(), notification.CalculateTime(*referenceTime));
    }
}

}
