#pragma once

#include "app/notifications/notification_queue.h"
#include "engine/scene/scene_behaviour.h"

namespace App::Notifications
{

// For developers: a reminder with a text and a delay of their choice, in a queue of its own.
class NotificationTestBehavior final : public Lib::Engine::SceneBehaviour
{
public:
    std::string Text;
    std::int32_t Seconds = 0;

    void SetText(const std::string& text) { Text = text; }

    // a whole number of seconds; any other text is ignored
    void SetTime(const std::string& text);

    void Schedule();
    void Cancel();

    static void Describe(Lib::Engine::TypeBuilder<NotificationTestBehavior>& type);

private:
    void OnCreated() override { _queue = NotificationQueueFactory::Create(); }
    void OnFocusChanged(bool hasFocus) override { hasFocus ? _queue->StopAll() : _queue->ScheduleAll(); }
    void OnDestroyed() override { _queue = nullptr; }

    std::unique_ptr<IMobileNotificationQueue> _queue;
};

}
