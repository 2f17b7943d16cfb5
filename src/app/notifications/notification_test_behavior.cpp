/*
 * Lets a developer put a reminder into a queue by hand. SetText and SetTime fill the two fields
 * from which Schedule makes an entry.
 */
#include "app/notifications/notification_test_behavior.h"

#include "core/logging/debug_logger.h"
#include "engine/base/checked.h"
#include "engine/base/text.h"
#include "engine/describe/type_builder.h"

namespace App::Notifications
{

using namespace Lib::Engine;

void NotificationTestBehavior::SetTime(const std::string& text)
{
    Seconds = TryParseInt<std::int32_t>(text).value_or(Seconds);
}

void NotificationTestBehavior::Schedule()
{
    DEBUG_LOG(Format("Scheduling {0} after {1}s.", Text, Seconds));
    // This only queues the reminder; it reaches the device when the game loses the focus. With
    // Seconds at 30 it is due 30 seconds after this call, not after the loss of focus.
    Deref(_queue).Enqueue(NotificationGroupEnum::FirstRun, "ZARVIK", Text,
                          DateTime::Now() + TimeSpan::FromSeconds(Seconds));
}

void NotificationTestBehavior::Cancel()
{
    DEBUG_LOG("Canceling notification.");
    Deref(_queue).ScheduleAll();
}

void NotificationTestBehavior::Describe(TypeBuilder<NotificationTestBehavior>& type)
{
    type.Define<SceneBehaviour>({FIELD(Text), FIELD(Seconds)});
    type.Operations({OPERATION(SetText), OPERATION(SetTime), OPERATION(Schedule), OPERATION(Cancel)});
}

}
