/*
 * Enters the two data types that the queues store, and the two scene behaviours that own queues,
 * in the given type table.
 */
#include "app/notifications/register_types.h"

#include "app/notifications/notification_manager.h"
#include "app/notifications/notification_test_behavior.h"
#include "engine/describe/type_builder.h"

namespace App::Notifications
{

void RegisterNotificationTypes(Lib::Engine::TypeTable& types)
{
    types.Add<AndroidNotificationData>();
    types.Add<DummyNotificationData>();
    types.Add<NotificationManager>();
    types.Add<NotificationTestBehavior>();
}

}
